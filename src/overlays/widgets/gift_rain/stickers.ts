import { loadImage, createSpriteCache } from '../../kit/kit.ts';

/** The picture's box in its sticker, and the whole sticker with its outline, px */
const ART = 128;
export const STICKER = 160;
/** How large a sticker is beside its picture */
export const STICKER_SHARE = STICKER / ART;
const OUTLINE = 6;
const EXTRUDE = 7;
const INK = '#0a0810';
/** A gift never waits longer for its picture, ms */
const PATIENCE_MS = 1500;

type Pen = CanvasRenderingContext2D;
type Drawing = (pen: Pen) => void;

const canvasOf = (draw: Drawing): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = STICKER;
  const pen = canvas.getContext('2d');
  if (pen) draw(pen);
  return canvas;
};

/** The ink outline and the drop below are drawn once, and no pixel is read: pictures come from elsewhere. */
const withOutline =
  (art: Drawing): Drawing =>
  (pen) => {
    const shadow = canvasOf((ink) => {
      art(ink);
      ink.globalCompositeOperation = 'source-in';
      ink.fillStyle = INK;
      ink.fillRect(0, 0, STICKER, STICKER);
    });
    pen.globalAlpha = 0.5;
    pen.drawImage(shadow, 0, EXTRUDE);
    pen.globalAlpha = 1;
    for (let i = 0; i < 16; i++) {
      const angle = (i / 16) * 2 * Math.PI;
      pen.drawImage(shadow, Math.cos(angle) * OUTLINE, Math.sin(angle) * OUTLINE);
    }
    art(pen);
  };

const pictureArt =
  (picture: HTMLImageElement): Drawing =>
  (pen) => {
    const w = picture.naturalWidth || picture.width || 1;
    const h = picture.naturalHeight || picture.height || 1;
    const k = ART / Math.max(w, h);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(picture, (STICKER - w * k) / 2, (STICKER - h * k) / 2, w * k, h * k);
  };

/** For a gift whose picture is missing or late */
const boxArt: Drawing = (pen) => {
  const shape = (fill: string, path: string): void => {
    pen.fillStyle = fill;
    pen.fill(new Path2D(path));
  };
  const line = (width: number, path: string): void => {
    pen.lineWidth = width;
    pen.strokeStyle = INK;
    pen.lineJoin = 'round';
    pen.stroke(new Path2D(path));
  };
  const bow = 'M80 52C70 22 38 20 38 36c0 12 24 16 42 16 18 0 42-4 42-16 0-16-32-14-42 16z';
  const box = 'M32 76h96v58a8 8 0 0 1-8 8H40a8 8 0 0 1-8-8z';
  const lid = 'M30 50h100a6 6 0 0 1 6 6v16a6 6 0 0 1-6 6H30a6 6 0 0 1-6-6V56a6 6 0 0 1 6-6z';
  shape('#ff9f3d', box);
  shape('#e87f1e', 'M104 76h24v58a8 8 0 0 1-8 8h-16z');
  shape('#ff5a8a', 'M68 76h24v66H68z');
  line(4, box);
  shape('#ffc45e', lid);
  shape('#ff7da3', 'M68 50h24v28H68z');
  shape('rgba(255, 255, 255, 0.45)', 'M32 55h30v5H32z');
  line(4, lid);
  shape('#ff5a8a', bow);
  shape('#ffb3c9', 'M50 33c2-5 9-5 14 0-5-1-10 0-13 4z');
  line(4, bow);
};

export const stickers = () => {
  const sprite = createSpriteCache();
  const box = canvasOf(withOutline(boxArt));

  /** With its outline, ready to be copied into every frame */
  return async (address: string): Promise<HTMLCanvasElement> => {
    const picture = await Promise.race([
      loadImage(address),
      new Promise<null>((late) => setTimeout(late, PATIENCE_MS, null)),
    ]);
    return picture ? sprite(address, STICKER, STICKER, withOutline(pictureArt(picture))) : box;
  };
};
