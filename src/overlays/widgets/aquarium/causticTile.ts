import { seedFrom } from '../../kit/kit.ts';

const TILE_SIZE = 128;

/**
 * Draws caustics: the pattern of light that the sun makes on the ground of shallow water. The tile has no
 * visible edges. The light lies between random points, where the two nearest ones are equally far away. The
 * points are repeated around the tile, so that its edges match.
 */
export const causticTile = (): HTMLCanvasElement => {
  const tile = document.createElement('canvas');
  tile.width = tile.height = TILE_SIZE;
  const pen = tile.getContext('2d');
  if (!pen) return tile;
  const random = seedFrom('caustics');
  const points = Array.from({ length: 11 }, () => [random(), random()] as const);
  const tiledPoints = points.flatMap(([x, y]) =>
    [-1, 0, 1].flatMap((offsetX) => [-1, 0, 1].map((offsetY) => [x + offsetX, y + offsetY] as const)),
  );
  const imageData = pen.createImageData(TILE_SIZE, TILE_SIZE);
  for (let i = 0; i < TILE_SIZE * TILE_SIZE; i++) {
    const [u, v] = [(i % TILE_SIZE) / TILE_SIZE, Math.floor(i / TILE_SIZE) / TILE_SIZE];
    let [nearest, secondNearest] = [9, 9];
    for (const [x, y] of tiledPoints) {
      const distance = Math.hypot(x - u, y - v);
      if (distance < nearest) [nearest, secondNearest] = [distance, nearest];
      else if (distance < secondNearest) secondNearest = distance;
    }
    const brightness = Math.max(0, 1 - (secondNearest - nearest) / 0.06);
    imageData.data.set([235, 252, 255, Math.round(brightness * brightness * 255)], 4 * i);
  }
  pen.putImageData(imageData, 0, 0);
  return tile;
};
