import type { Object3D } from 'three';
import type { Photo } from './encodePicture.ts';
import type { Point2D, Point } from './solids.ts';

/**
 * What a game shows over its scene: the counter at the top, and below it a bubble with the viewer who has
 * just triggered an action. Except for `toy`, all fields are plain data and part of the picture's
 * fingerprint.
 */
export interface Display {
  count: number;
  /** By how much the viewer's action has changed the counter. */
  change?: number | undefined;
  /** Draws one of the counted things. It is shown beside the number. */
  toy: () => Object3D;
  /** Paths of the viewer's profile picture and of the action's sticker, from the project's root. */
  viewer: string;
  sticker: string;
  /** The action has helped the player: the change and the bubble are green, otherwise red. */
  isGood: boolean;
  /** The side of the picture on which the bubble is shown. */
  side: 'left' | 'right';
  /** The point in the scene that the viewer's bubble points to. */
  strikes: Point;
  /** In a trailer, these parts appear and disappear. 1 is the usual size, 0 is hidden. */
  sizes?: { count: number; change: number; viewer: number };
}

const RESTING_SIZES = { count: 1, change: 1, viewer: 1 };

/** Returns a file's content in base64. `scripts/art.mjs` adds this function to the page. */
declare const readFile: (file: string) => Promise<string>;

export interface DisplayImages {
  viewer: HTMLImageElement;
  sticker: HTMLImageElement;
  /** Part of the picture's fingerprint: it changes when one of the two files changes. */
  fingerprint: string;
}

const FONT = 'src/overlays/fonts/fredoka-latin.woff2';
const INK = '#2a1a4a';
const GOOD = '#1fb45a';
const BAD = '#f2304a';
/** All lengths below are for a picture of this width, in pixels. They are scaled for other widths. */
const DESIGN_WIDTH = 1200;
/** The horizontal range that the store's cards show. They crop the rest of the picture. */
const CARD_RANGE = [330, 870] as const;

async function decodeImage(base64: string, type: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = `data:${type};base64,${base64}`;
  await image.decode();
  return image;
}

export async function loadDisplayImages({ viewer, sticker }: Display): Promise<DisplayImages> {
  const [viewerFile, stickerFile] = await Promise.all([readFile(viewer), readFile(sticker)]);
  return {
    viewer: await decodeImage(viewerFile, 'image/webp'),
    sticker: await decodeImage(stickerFile, 'image/png'),
    fingerprint: viewerFile + stickerFile,
  };
}

let font: Promise<unknown> | undefined;
const loadFont = () =>
  (font ??= readFile(FONT).then(async (file) => {
    const face = new FontFace('Display', `url(data:font/woff2;base64,${file})`, { weight: '400 660' });
    document.fonts.add(await face.load());
  }));

function createCanvas({ pixels, width, height }: Photo) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('This browser cannot draw');
  pen.putImageData(new ImageData(pixels, width, height), 0, 0);
  return { canvas, pen };
}

/** Fills shapes that touch each other, with a common white rim like a sticker's and a soft shadow. */
function fillWithPaperRim(pen: CanvasRenderingContext2D, fill: string, ...shapes: readonly Path2D[]) {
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

function createPill(left: number, top: number, width: number, height: number): Path2D {
  const shape = new Path2D();
  shape.roundRect(left, top, width, height, height / 2);
  return shape;
}

/** Draws an image as large as it fits into a square. `[x, y]` is the square's centre. */
function drawFitted(
  pen: CanvasRenderingContext2D,
  image: HTMLImageElement | HTMLCanvasElement,
  [x, y]: Point2D,
  size: number,
) {
  const scale = size / Math.max(image.width, image.height);
  const [width, height] = [image.width * scale, image.height * scale];
  pen.drawImage(image, x - width / 2, y - height / 2, width, height);
}

/**
 * Draws the counter. The change, such as "+2", is shown on a tab behind its right end. Where a game counts
 * dirt, a lower number is good: `isGood` decides about the colour, not the sign.
 */
function drawCount(
  pen: CanvasRenderingContext2D,
  { count, change, isGood, sizes = RESTING_SIZES }: Display,
  toy: HTMLCanvasElement,
) {
  const [top, height, icon] = [32, 104, 124];
  const measureTextWidth = (text: string, size: number) => {
    pen.font = `660 ${size}px Display`;
    return pen.measureText(text).width;
  };
  const text = count.toLocaleString('en');
  const sign = change ? `${change > 0 ? '+' : '−'}${Math.abs(change).toLocaleString('en')}` : '';
  const width = icon + measureTextWidth(text, 96) + 36;
  const tab = sign ? (measureTextWidth(sign, 60) + 42) * sizes.change : 0;
  const totalWidth = width + tab;
  const left = -totalWidth / 2;
  pen.save();
  pen.translate(DESIGN_WIDTH / 2, top + height / 2);
  const scale = sizes.count * Math.min(1, (CARD_RANGE[1] - CARD_RANGE[0] - 50) / totalWidth);
  pen.scale(scale, scale);
  if (tab > 0) {
    fillWithPaperRim(pen, isGood ? GOOD : BAD, createPill(left + width - 60, -38, tab + 60, 76));
    pen.fillStyle = '#ffffff';
    // While the tab grows, its text moves out from behind the counter.
    pen.fillText(sign, left + width + 16 + tab - tab / sizes.change, 21);
  }
  fillWithPaperRim(pen, INK, createPill(left, -height / 2, width, height));
  drawFitted(pen, toy, [left + icon / 2, 0], icon - 8);
  pen.fillStyle = '#ffffff';
  pen.font = '660 96px Display';
  pen.fillText(text, left + icon + 4, 34);
  pen.restore();
}

function drawViewer(
  pen: CanvasRenderingContext2D,
  { isGood, side, sizes = RESTING_SIZES }: Display,
  { viewer, sticker }: DisplayImages,
  [x, y]: Point2D,
) {
  const [width, height, top] = [226, 118, 174];
  const left = side === 'left' ? CARD_RANGE[0] + 16 : CARD_RANGE[1] - 16 - width;
  const centre: Point2D = [left + width / 2, top + height / 2];
  // The bubble's tail starts in the bubble's centre and reaches 44 pixels beyond its edge.
  const distance = Math.hypot(x - centre[0], y - centre[1]);
  const direction: Point2D = [(x - centre[0]) / distance, (y - centre[1]) / distance];
  const edge = Math.min(
    height / 2 / Math.abs(direction[1] || 0.001),
    width / 2 / Math.abs(direction[0] || 0.001),
  );
  const tailLength = Math.min(edge + 44, distance);
  const tail = new Path2D();
  tail.moveTo(centre[0] - direction[1] * 34, centre[1] + direction[0] * 34);
  tail.lineTo(centre[0] + direction[0] * tailLength, centre[1] + direction[1] * tailLength);
  tail.lineTo(centre[0] + direction[1] * 34, centre[1] - direction[0] * 34);
  tail.closePath();
  const bubble = createPill(left, top, width, height);
  if (sizes.viewer <= 0) return;
  pen.save();
  pen.translate(...centre);
  pen.scale(sizes.viewer, sizes.viewer);
  pen.translate(-centre[0], -centre[1]);
  fillWithPaperRim(pen, isGood ? GOOD : BAD, bubble, tail);
  pen.fillStyle = '#ffffff';
  pen.fill(createPill(left + 9, top + 9, width - 18, height - 18));
  const faceCentre: Point2D = [left + 59, centre[1]];
  const circle = new Path2D();
  circle.arc(...faceCentre, 50, 0, 7);
  pen.save();
  pen.clip(circle);
  drawFitted(pen, viewer, faceCentre, 102);
  pen.restore();
  drawFitted(pen, sticker, [left + width - 58, centre[1]], 122);
  pen.restore();
}

/**
 * Draws the counter and the bubble over a photo. `bubbleTarget` is the point that the bubble points to, as
 * shares of the photo's width and height.
 */
export async function drawDisplay(
  photo: Photo,
  display: Display,
  images: DisplayImages,
  countedToy: Photo,
  bubbleTarget: Point2D,
): Promise<Photo> {
  await loadFont();
  const { width, height } = photo;
  const { pen } = createCanvas(photo);
  pen.scale(width / DESIGN_WIDTH, width / DESIGN_WIDTH);
  pen.imageSmoothingQuality = 'high';
  drawViewer(pen, display, images, [
    bubbleTarget[0] * DESIGN_WIDTH,
    (bubbleTarget[1] * DESIGN_WIDTH * height) / width,
  ]);
  drawCount(pen, display, createCanvas(countedToy).canvas);
  return { pixels: pen.getImageData(0, 0, width, height).data as Photo['pixels'], width, height };
}
