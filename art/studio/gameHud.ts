import type { Object3D } from 'three';
import type { RenderedImage } from './encodePicture.ts';
import type { Point2D, Point } from './solids.ts';

/** A small 3D thing, shown beside the number. */
type CounterIcon = Object3D;
/** The path of a picture, from the project's root. */
type PictureFile = string;
type BubbleTarget = Point;

/**
 * The HUD (heads-up display) that a game shows over its scene: the counter at the top, and below it a bubble
 * with the viewer who has just fired an action. Except for `toy`, all fields are plain data and part of the
 * picture's fingerprint, as are their names.
 */
export interface GameHud {
  /** The number in the counter, and by how much the viewer's action has changed it. */
  count: number;
  change?: number | undefined;
  /** Draws one of the things that the game counts. */
  toy: () => CounterIcon;
  /** The viewer's profile picture, and the action's sticker. */
  viewer: PictureFile;
  sticker: PictureFile;
  /** The action has helped the player: the change and the bubble are green, otherwise red. */
  isGood: boolean;
  /** The side of the picture on which the bubble is shown. */
  side: 'left' | 'right';
  /** The point in the scene that the viewer's bubble points to. */
  strikes: BubbleTarget;
  /** In a trailer, these parts appear and disappear. 1 is the usual size, 0 is hidden. */
  sizes?: { count: number; change: number; viewer: number };
}

const RESTING_SIZES = { count: 1, change: 1, viewer: 1 };

/** Returns a file's content in base64. `scripts/art.mjs` adds this function to the page. */
declare const readFile: (file: string) => Promise<string>;

export interface GameHudImages {
  viewerPicture: HTMLImageElement;
  stickerPicture: HTMLImageElement;
  /** The content of both files in base64. It is part of the picture's fingerprint. */
  fileContentsForFingerprint: string;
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

export async function loadGameHudImages({ viewer, sticker }: GameHud): Promise<GameHudImages> {
  const [viewerFile, stickerFile] = await Promise.all([readFile(viewer), readFile(sticker)]);
  return {
    viewerPicture: await decodeImage(viewerFile, 'image/webp'),
    stickerPicture: await decodeImage(stickerFile, 'image/png'),
    fileContentsForFingerprint: viewerFile + stickerFile,
  };
}

let font: Promise<unknown> | undefined;
const loadFont = () =>
  (font ??= readFile(FONT).then(async (file) => {
    const face = new FontFace('Display', `url(data:font/woff2;base64,${file})`, { weight: '400 660' });
    document.fonts.add(await face.load());
  }));

function createCanvas({ pixels, width, height }: RenderedImage) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser cannot draw');
  context.putImageData(new ImageData(pixels, width, height), 0, 0);
  return { canvas, context };
}

/** Fills shapes that touch each other, with a common white rim like a sticker's and a soft shadow. */
function fillWithPaperRim(context: CanvasRenderingContext2D, fill: string, ...shapes: readonly Path2D[]) {
  const scale = context.getTransform().a;
  context.lineJoin = 'round';
  context.lineWidth = 14;
  context.strokeStyle = '#ffffff';
  context.shadowColor = 'rgb(30 12 60 / 0.35)';
  context.shadowBlur = scale * 16;
  context.shadowOffsetY = scale * 6;
  for (const shape of shapes) context.stroke(shape);
  context.shadowColor = 'transparent';
  context.fillStyle = fill;
  for (const shape of shapes) context.fill(shape);
}

function createPill(left: number, top: number, width: number, height: number): Path2D {
  const shape = new Path2D();
  shape.roundRect(left, top, width, height, height / 2);
  return shape;
}

/** Draws an image as large as it fits into a square. `[x, y]` is the square's centre. */
function drawFitted(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement | HTMLCanvasElement,
  [x, y]: Point2D,
  size: number,
) {
  const scale = size / Math.max(image.width, image.height);
  const [width, height] = [image.width * scale, image.height * scale];
  context.drawImage(image, x - width / 2, y - height / 2, width, height);
}

/**
 * Draws the counter. The change, such as "+2", is shown on a tab behind its right end. Where a game counts
 * dirt, a lower number is good: `isGood` decides about the colour, not the sign.
 */
function drawCounter(
  context: CanvasRenderingContext2D,
  { count, change, isGood, sizes = RESTING_SIZES }: GameHud,
  icon: HTMLCanvasElement,
) {
  const [top, height, iconWidth] = [32, 104, 124];
  const measureTextWidth = (text: string, size: number) => {
    context.font = `660 ${size}px Display`;
    return context.measureText(text).width;
  };
  const text = count.toLocaleString('en');
  const sign = change ? `${change > 0 ? '+' : '−'}${Math.abs(change).toLocaleString('en')}` : '';
  const width = iconWidth + measureTextWidth(text, 96) + 36;
  const tab = sign ? (measureTextWidth(sign, 60) + 42) * sizes.change : 0;
  const totalWidth = width + tab;
  const left = -totalWidth / 2;
  context.save();
  context.translate(DESIGN_WIDTH / 2, top + height / 2);
  const scale = sizes.count * Math.min(1, (CARD_RANGE[1] - CARD_RANGE[0] - 50) / totalWidth);
  context.scale(scale, scale);
  if (tab > 0) {
    fillWithPaperRim(context, isGood ? GOOD : BAD, createPill(left + width - 60, -38, tab + 60, 76));
    context.fillStyle = '#ffffff';
    // While the tab grows, its text moves out from behind the counter.
    context.fillText(sign, left + width + 16 + tab - tab / sizes.change, 21);
  }
  fillWithPaperRim(context, INK, createPill(left, -height / 2, width, height));
  drawFitted(context, icon, [left + iconWidth / 2, 0], iconWidth - 8);
  context.fillStyle = '#ffffff';
  context.font = '660 96px Display';
  context.fillText(text, left + iconWidth + 4, 34);
  context.restore();
}

function drawViewerBubble(
  context: CanvasRenderingContext2D,
  { isGood, side, sizes = RESTING_SIZES }: GameHud,
  { viewerPicture, stickerPicture }: GameHudImages,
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
  context.save();
  context.translate(...centre);
  context.scale(sizes.viewer, sizes.viewer);
  context.translate(-centre[0], -centre[1]);
  fillWithPaperRim(context, isGood ? GOOD : BAD, bubble, tail);
  context.fillStyle = '#ffffff';
  context.fill(createPill(left + 9, top + 9, width - 18, height - 18));
  const faceCentre: Point2D = [left + 59, centre[1]];
  const circle = new Path2D();
  circle.arc(...faceCentre, 50, 0, 7);
  context.save();
  context.clip(circle);
  drawFitted(context, viewerPicture, faceCentre, 102);
  context.restore();
  drawFitted(context, stickerPicture, [left + width - 58, centre[1]], 122);
  context.restore();
}

/**
 * Draws the counter and the bubble over an image. `bubbleTarget` is the point that the bubble points to, as
 * shares of the image's width and height.
 */
export async function drawGameHud(
  renderedImage: RenderedImage,
  hud: GameHud,
  images: GameHudImages,
  counterIcon: RenderedImage,
  bubbleTarget: Point2D,
): Promise<RenderedImage> {
  await loadFont();
  const { width, height } = renderedImage;
  const { context } = createCanvas(renderedImage);
  context.scale(width / DESIGN_WIDTH, width / DESIGN_WIDTH);
  context.imageSmoothingQuality = 'high';
  drawViewerBubble(context, hud, images, [
    bubbleTarget[0] * DESIGN_WIDTH,
    (bubbleTarget[1] * DESIGN_WIDTH * height) / width,
  ]);
  drawCounter(context, hud, createCanvas(counterIcon).canvas);
  return { pixels: context.getImageData(0, 0, width, height).data as RenderedImage['pixels'], width, height };
}
