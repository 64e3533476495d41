import type { Object3D } from 'three';
import type { Photo } from './encode.ts';
import type { Flat, Point } from './solids.ts';

/**
 * What a game shows flat over its scene: at the top what it counts, below it the viewer who has just done something.
 * All but the toy is plain data, so that the picture's print tells when it changes.
 */
export interface Display {
  count: number;
  /** What the viewer's action did to the count. */
  change?: number | undefined;
  /** One of the things that are counted. */
  toy: () => Object3D;
  /** Files of the viewer's face and of the action's sticker, from the root of the project. */
  viewer: string;
  sticker: string;
  isGood: boolean;
  side: 'left' | 'right';
  /** The place in the scene that the viewer's bubble points to. */
  strikes: Point;
  /** In a film they pop up and go: 1 is how they rest, 0 isn't there. */
  sizes?: { count: number; change: number; viewer: number };
}

const REST = { count: 1, change: 1, viewer: 1 };

/** A file's content in base64, read by the script that opened this page. */
declare const readFile: (file: string) => Promise<string>;

export interface DisplayPictures {
  viewer: HTMLImageElement;
  sticker: HTMLImageElement;
  /** Changes with the pictures. */
  print: string;
}

const FONT = 'src/overlays/fonts/fredoka-latin.woff2';
const INK = '#2a1a4a';
const GOOD = '#1fb45a';
const BAD = '#f2304a';
/** All measures below count in a picture of this width. */
const WIDTH = 1200;
/** Cards crop a picture to this part of it. */
const MIDDLE = [330, 870] as const;

async function pictureOf(base64: string, type: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = `data:${type};base64,${base64}`;
  await image.decode();
  return image;
}

export async function loadDisplay({ viewer, sticker }: Display): Promise<DisplayPictures> {
  const [face, action] = await Promise.all([readFile(viewer), readFile(sticker)]);
  return {
    viewer: await pictureOf(face, 'image/webp'),
    sticker: await pictureOf(action, 'image/png'),
    print: face + action,
  };
}

let font: Promise<unknown> | undefined;
const loadFont = () =>
  (font ??= readFile(FONT).then(async (file) => {
    const face = new FontFace('Display', `url(data:font/woff2;base64,${file})`, { weight: '400 660' });
    document.fonts.add(await face.load());
  }));

function canvasOf({ pixels, width, height }: Photo) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('This browser cannot draw');
  pen.putImageData(new ImageData(pixels, width, height), 0, 0);
  return { canvas, pen };
}

/** Paper round shapes that touch, as round every sticker, and a soft shadow below. */
function onPaper(pen: CanvasRenderingContext2D, fill: string, ...shapes: readonly Path2D[]) {
  const scale = pen.getTransform().a;
  pen.lineJoin = 'round';
  pen.lineWidth = 14;
  pen.strokeStyle = '#ffffff';
  pen.shadowColor = 'rgb(30 12 60 / 0.35)';
  pen.shadowBlur = scale * 16;
  pen.shadowOffsetY = scale * 6;
  for (const shape of shapes) pen.stroke(shape);
  pen.shadowColor = 'transparent';
  pen.fillStyle = fill;
  for (const shape of shapes) pen.fill(shape);
}

function rounded(left: number, top: number, width: number, height: number): Path2D {
  const shape = new Path2D();
  shape.roundRect(left, top, width, height, height / 2);
  return shape;
}

/** Fits a picture into a square round that middle. */
function put(
  pen: CanvasRenderingContext2D,
  image: HTMLImageElement | HTMLCanvasElement,
  [x, y]: Flat,
  size: number,
) {
  const scale = size / Math.max(image.width, image.height);
  const [width, height] = [image.width * scale, image.height * scale];
  pen.drawImage(image, x - width / 2, y - height / 2, width, height);
}

/** The number, and behind its right end the change like a tab: where dirt is counted, less is good. */
function drawCount(
  pen: CanvasRenderingContext2D,
  { count, change, isGood, sizes = REST }: Display,
  toy: HTMLCanvasElement,
) {
  const [top, high, icon] = [32, 104, 124];
  const widthOf = (text: string, size: number) => {
    pen.font = `660 ${size}px Display`;
    return pen.measureText(text).width;
  };
  const text = count.toLocaleString('en');
  const sign = change ? `${change > 0 ? '+' : '−'}${Math.abs(change).toLocaleString('en')}` : '';
  const wide = icon + widthOf(text, 96) + 36;
  const tab = sign ? (widthOf(sign, 60) + 42) * sizes.change : 0;
  const whole = wide + tab;
  const left = -whole / 2;
  pen.save();
  pen.translate(WIDTH / 2, top + high / 2);
  const scale = sizes.count * Math.min(1, (MIDDLE[1] - MIDDLE[0] - 50) / whole);
  pen.scale(scale, scale);
  if (tab > 0) {
    onPaper(pen, isGood ? GOOD : BAD, rounded(left + wide - 60, -38, tab + 60, 76));
    pen.fillStyle = '#ffffff';
    // It comes out from behind the number.
    pen.fillText(sign, left + wide + 16 + tab - tab / sizes.change, 21);
  }
  onPaper(pen, INK, rounded(left, -high / 2, wide, high));
  put(pen, toy, [left + icon / 2, 0], icon - 8);
  pen.fillStyle = '#ffffff';
  pen.font = '660 96px Display';
  pen.fillText(text, left + icon + 4, 34);
  pen.restore();
}

function drawViewer(
  pen: CanvasRenderingContext2D,
  { isGood, side, sizes = REST }: Display,
  { viewer, sticker }: DisplayPictures,
  [x, y]: Flat,
) {
  const [wide, high, top] = [226, 118, 174];
  const left = side === 'left' ? MIDDLE[0] + 16 : MIDDLE[1] - 16 - wide;
  const middle: Flat = [left + wide / 2, top + high / 2];
  // The tail grows out of the bubble's middle and ends on the way to what it points to.
  const away = Math.hypot(x - middle[0], y - middle[1]);
  const along: Flat = [(x - middle[0]) / away, (y - middle[1]) / away];
  const edge = Math.min(high / 2 / Math.abs(along[1] || 0.001), wide / 2 / Math.abs(along[0] || 0.001));
  const reach = Math.min(edge + 44, away);
  const tail = new Path2D();
  tail.moveTo(middle[0] - along[1] * 34, middle[1] + along[0] * 34);
  tail.lineTo(middle[0] + along[0] * reach, middle[1] + along[1] * reach);
  tail.lineTo(middle[0] + along[1] * 34, middle[1] - along[0] * 34);
  tail.closePath();
  const bubble = rounded(left, top, wide, high);
  if (sizes.viewer <= 0) return;
  pen.save();
  pen.translate(...middle);
  pen.scale(sizes.viewer, sizes.viewer);
  pen.translate(-middle[0], -middle[1]);
  onPaper(pen, isGood ? GOOD : BAD, bubble, tail);
  pen.fillStyle = '#ffffff';
  pen.fill(rounded(left + 9, top + 9, wide - 18, high - 18));
  const face: Flat = [left + 59, middle[1]];
  const circle = new Path2D();
  circle.arc(...face, 50, 0, 7);
  pen.save();
  pen.clip(circle);
  put(pen, viewer, face, 102);
  pen.restore();
  put(pen, sticker, [left + wide - 58, middle[1]], 122);
  pen.restore();
}

/** The photo with the display over it; `strikes` is what the bubble points to, in shares of the picture. */
export async function withDisplay(
  photo: Photo,
  display: Display,
  pictures: DisplayPictures,
  toy: Photo,
  strikes: Flat,
): Promise<Photo> {
  await loadFont();
  const { width, height } = photo;
  const { pen } = canvasOf(photo);
  pen.scale(width / WIDTH, width / WIDTH);
  pen.imageSmoothingQuality = 'high';
  drawViewer(pen, display, pictures, [strikes[0] * WIDTH, (strikes[1] * WIDTH * height) / width]);
  drawCount(pen, display, canvasOf(toy).canvas);
  return { pixels: pen.getImageData(0, 0, width, height).data as Photo['pixels'], width, height };
}
