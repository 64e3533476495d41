import { loadImage, prefersReducedMotion, createSharpCanvas, createSpriteCache } from '../../kit/kit.ts';
import { type SlotPrize, getSymbolUrl } from './board.ts';
import { type Strip, rebase } from './strip.ts';
import { type ReelPlan, getReelPosition } from './reelPlan.ts';

/* Design pixels on a reel's canvas of 116 × 202; its middle is the payline. */
const PAYLINE_CENTER = { x: 58, y: 101 };
const DRUM_RADIUS = 104;
const SYMBOL_SIZE = 92;
/** Between neighbours on the drum, radians */
const SYMBOL_ANGLE = 0.96;
/** Symbols that can be seen on either side of the payline */
const SPAN = Math.PI / 2 / SYMBOL_ANGLE + 0.05;
/** Less travel than this in a frame stays sharp, px */
const MIN_BLUR_PX = 2.5;
/** The outline of a symbol, as a share of it, and the copies that draw it */
const OUTLINE_WIDTH = 0.024;
const OUTLINE_COPIES = 16;

export interface SymbolPictures {
  /** A prize's symbol with its shadow, at the screen's own size; none while its picture isn't there */
  getSprite(prize: number, size: number): HTMLCanvasElement | undefined;
}

/** `arrived` runs whenever another picture can be drawn. */
export const loadSymbolPictures = (prizes: readonly SlotPrize[], onLoad: () => void): SymbolPictures => {
  const sprites = createSpriteCache();
  const pictures = new Map<number, HTMLImageElement>();
  for (const { index, img, symbol } of prizes) {
    void loadImage(img || getSymbolUrl(symbol))
      .then((picture) => picture ?? (img ? loadImage(getSymbolUrl(symbol)) : null))
      .then((picture) => {
        if (!picture) return;
        pictures.set(index, picture);
        onLoad();
      });
  }

  return {
    getSprite(prize, size) {
      const picture = pictures.get(prize);
      if (!picture) return undefined;
      return sprites(`${prize} ${size}`, size, size, (pen) => {
        const scale = (0.84 * size) / Math.max(1, picture.naturalWidth, picture.naturalHeight);
        const [width, height] = [picture.naturalWidth * scale, picture.naturalHeight * scale];
        const [x, y] = [(size - width) / 2, (size - height) / 2 - 0.012 * size];
        pen.imageSmoothingQuality = 'high';
        // The ink around it, as around everything here: its own shape, a little to every side
        for (let i = 0; i < OUTLINE_COPIES; i++) {
          const angle = (i / OUTLINE_COPIES) * 2 * Math.PI;
          pen.drawImage(
            picture,
            x + Math.cos(angle) * OUTLINE_WIDTH * size,
            y + Math.sin(angle) * OUTLINE_WIDTH * size,
            width,
            height,
          );
        }
        pen.globalCompositeOperation = 'source-in';
        pen.fillStyle = '#2a1020';
        pen.fillRect(0, 0, size, size);
        pen.globalCompositeOperation = 'destination-over';
        pen.shadowColor = 'rgba(70, 38, 8, 0.38)';
        pen.shadowBlur = 0.045 * size;
        pen.shadowOffsetY = 0.045 * size;
        pen.drawImage(picture, x, y, width, height);
        pen.shadowColor = 'transparent';
        pen.globalCompositeOperation = 'source-over';
        pen.drawImage(picture, x, y, width, height);
      });
    },
  };
};

export interface Reel {
  /** The symbols on its drum, to be filled before a start */
  strip: Strip;
  /** Turns from `at` on to this stop */
  start(plan: ReelPlan, startsAt: number): void;
  /** Draws the moment; answers whether the reel turns */
  draw(now: number): boolean;
  /** Stands on its stop, for good */
  finish(): void;
  repaint(): void;
  /** Symbols; the whole part tells which is on the payline */
  position(): number;
}

export const createReel = (canvas: HTMLCanvasElement, symbolPictures: SymbolPictures, strip: Strip, getScale: () => number): Reel => {
  let currentSpin: { plan: ReelPlan; startsAt: number } | undefined;
  let position = 0;
  let drawnPosition = 0;

  const drawSymbols = (pen: CanvasRenderingContext2D, drumPosition: number, size: number): void => {
    for (let j = Math.ceil(drumPosition - SPAN); j <= drumPosition + SPAN; j++) {
      const prize = reel.strip.get(j);
      const angle = (drumPosition - j) * SYMBOL_ANGLE;
      const symbol = prize === undefined ? undefined : symbolPictures.getSprite(prize, size);
      if (!symbol || Math.abs(angle) >= Math.PI / 2) continue;
      const height = SYMBOL_SIZE * Math.cos(angle);
      const y = PAYLINE_CENTER.y + DRUM_RADIUS * Math.sin(angle);
      pen.drawImage(symbol, PAYLINE_CENTER.x - SYMBOL_SIZE / 2, y - height / 2, SYMBOL_SIZE, height);
    }
  };

  /** What moves is drawn several times along its way, each copy fainter: one smear instead of a flicker. */
  const paint = (): void => {
    const { pen, w, h, pixelRatio: ratio } = screen;
    if (!pen) return;
    pen.clearRect(0, 0, w, h);
    const size = Math.max(8, Math.round(SYMBOL_SIZE * ratio));
    const distance = position - drawnPosition;
    const distancePx = Math.abs(distance) * DRUM_RADIUS * SYMBOL_ANGLE;
    const copies = prefersReducedMotion() || distancePx < MIN_BLUR_PX ? 1 : Math.min(9, Math.ceil(distancePx / 2.6));
    pen.globalAlpha = copies === 1 ? 1 : 1 - 0.12 ** (1 / copies);
    for (let copy = 0; copy < copies; copy++) {
      drawSymbols(pen, copies === 1 ? position : position - (1.15 * distance * copy) / (copies - 1), size);
    }
    drawnPosition = position;
  };

  const repaint = (): void => {
    drawnPosition = position;
    paint();
  };
  const screen = createSharpCanvas(canvas, { scale: getScale, onResize: () => repaint() });

  const reel: Reel = {
    strip,
    start(plan, startsAt) {
      currentSpin = { plan, startsAt };
      drawnPosition = position;
    },
    draw(now) {
      if (!currentSpin) return false;
      if (now >= currentSpin.startsAt) {
        position = getReelPosition(currentSpin.plan, now - currentSpin.startsAt);
        paint();
      }
      return true;
    },
    finish() {
      if (!currentSpin) return;
      reel.strip = rebase(reel.strip, currentSpin.plan.stopPosition);
      currentSpin = undefined;
      position = 0;
      repaint();
    },
    repaint,
    position: () => position,
  };
  return reel;
};
