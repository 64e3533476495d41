/**
 * Returns the cached drawing with this name. On the first call, creates it: a canvas of this size, in pixels,
 * on which `draw` draws.
 */
export type SpriteCache = (
  name: string,
  width: number,
  height: number,
  draw: (pen: CanvasRenderingContext2D) => void,
) => HTMLCanvasElement;

/**
 * Creates a cache for drawings with outlines, glows or shadows. Drawing these again in every frame would be
 * too slow. If the cache exceeds `maxPixels`, the oldest drawings are deleted. 8 million pixels take 32 MB.
 */
export const createSpriteCache = (maxPixels = 8_000_000): SpriteCache => {
  const sprites = new Map<string, HTMLCanvasElement>();
  let cachedPixels = 0;

  return (name, width, height, draw) => {
    const cachedSprite = sprites.get(name);
    if (cachedSprite) return cachedSprite;
    const sprite = document.createElement('canvas');
    sprite.width = Math.max(1, Math.ceil(width));
    sprite.height = Math.max(1, Math.ceil(height));
    const pen = sprite.getContext('2d');
    if (pen) draw(pen);
    cachedPixels += sprite.width * sprite.height;
    for (const [oldestName, oldest] of sprites) {
      if (cachedPixels <= maxPixels) break;
      sprites.delete(oldestName);
      cachedPixels -= oldest.width * oldest.height;
    }
    sprites.set(name, sprite);
    return sprite;
  };
};
