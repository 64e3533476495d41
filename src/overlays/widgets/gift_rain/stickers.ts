import { loadImage, createSpriteCache } from '../../kit/kit.ts';

/**
 * A sticker is a gift's picture with an outline. These are the sizes of the picture and the sticker, in px.
 */
const ART = 128;
export const STICKER_SIZE = 160;
/** The sticker's size as a multiple of its picture's. */
export const STICKER_SCALE = STICKER_SIZE / ART;
const OUTLINE = 6;
const SHADOW_OFFSET = 7;
const INK = '#0a0810';
/** If a gift's picture loads for longer than this, in ms, a gift box falls instead. */
const PICTURE_TIMEOUT_MS = 1500;

type Pen = CanvasRenderingContext2D;
type DrawFunction = (pen: Pen) => void;

const createStickerCanvas = (draw: DrawFunction): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = STICKER_SIZE;
  const pen = canvas.getContext('2d');
  if (pen) draw(pen);
  return canvas;
};

/**
 * Returns a function that draws a picture with a dark outline and a shadow. Both are drawn from copies of the
 * picture. Reading its pixels isn't possible: browsers forbid that for pictures from other servers.
 */
const withOutline =
  (drawPicture: DrawFunction): DrawFunction =>
  (pen) => {
    const shadow = createStickerCanvas((shadowPen) => {
      drawPicture(shadowPen);
      shadowPen.globalCompositeOperation = 'source-in';
      shadowPen.fillStyle = INK;
      shadowPen.fillRect(0, 0, STICKER_SIZE, STICKER_SIZE);
    });
    pen.globalAlpha = 0.5;
    pen.drawImage(shadow, 0, SHADOW_OFFSET);
    pen.globalAlpha = 1;
    for (let i = 0; i < 16; i++) {
      const angle = (i / 16) * 2 * Math.PI;
      pen.drawImage(shadow, Math.cos(angle) * OUTLINE, Math.sin(angle) * OUTLINE);
    }
    drawPicture(pen);
  };

/** Returns a function that draws the picture into the middle of a sticker. */
const createPictureDrawer =
  (picture: HTMLImageElement): DrawFunction =>
  (pen) => {
    const w = picture.naturalWidth || picture.width || 1;
    const h = picture.naturalHeight || picture.height || 1;
    const scale = ART / Math.max(w, h);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(
      picture,
      (STICKER_SIZE - w * scale) / 2,
      (STICKER_SIZE - h * scale) / 2,
      w * scale,
      h * scale,
    );
  };

/** Draws a gift box, for gifts whose picture is missing or loads slowly. */
const drawGiftBox: DrawFunction = (pen) => {
  const fillShape = (color: string, path: string): void => {
    pen.fillStyle = color;
    pen.fill(new Path2D(path));
  };
  const strokeShape = (width: number, path: string): void => {
    pen.lineWidth = width;
    pen.strokeStyle = INK;
    pen.lineJoin = 'round';
    pen.stroke(new Path2D(path));
  };
  const bow = 'M80 52C70 22 38 20 38 36c0 12 24 16 42 16 18 0 42-4 42-16 0-16-32-14-42 16z';
  const box = 'M32 76h96v58a8 8 0 0 1-8 8H40a8 8 0 0 1-8-8z';
  const lid = 'M30 50h100a6 6 0 0 1 6 6v16a6 6 0 0 1-6 6H30a6 6 0 0 1-6-6V56a6 6 0 0 1 6-6z';
  fillShape('#ff9f3d', box);
  fillShape('#e87f1e', 'M104 76h24v58a8 8 0 0 1-8 8h-16z');
  fillShape('#ff5a8a', 'M68 76h24v66H68z');
  strokeShape(4, box);
  fillShape('#ffc45e', lid);
  fillShape('#ff7da3', 'M68 50h24v28H68z');
  fillShape('rgba(255, 255, 255, 0.45)', 'M32 55h30v5H32z');
  strokeShape(4, lid);
  fillShape('#ff5a8a', bow);
  fillShape('#ffb3c9', 'M50 33c2-5 9-5 14 0-5-1-10 0-13 4z');
  strokeShape(4, bow);
};

/** Creates the function that loads a gift's picture and turns it into a sticker. */
export const createStickerLoader = () => {
  const getSprite = createSpriteCache();
  const giftBox = createStickerCanvas(withOutline(drawGiftBox));

  /** Returns the sticker for a picture's URL. Each sticker is drawn once and then cached. */
  return async (pictureUrl: string): Promise<HTMLCanvasElement> => {
    const picture = await Promise.race([
      loadImage(pictureUrl),
      new Promise<null>((resolve) => setTimeout(resolve, PICTURE_TIMEOUT_MS, null)),
    ]);
    return picture
      ? getSprite(pictureUrl, STICKER_SIZE, STICKER_SIZE, withOutline(createPictureDrawer(picture)))
      : giftBox;
  };
};
