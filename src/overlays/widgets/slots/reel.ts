import { loadImage, prefersReducedMotion, createSharpCanvas, createSpriteCache } from '../../kit/kit.ts';
import { type SlotPrize, getSymbolUrl } from './prizeTable.ts';
import { type ReelStrip, rebase } from './strip.ts';
import { type ReelPlan, getReelPosition } from './reelPlan.ts';

// Sizes in design pixels. The canvas of a reel is 116 × 202 px, and the payline runs through its center.
const PAYLINE_CENTER = { x: 58, y: 101 };
const DRUM_RADIUS = 104;
const SYMBOL_SIZE = 92;
/** The angle between two neighboring symbols on the drum, in radians. */
const SYMBOL_ANGLE = 0.96;
/** How many symbols can be seen above and below the payline. */
const VISIBLE_SYMBOLS = Math.PI / 2 / SYMBOL_ANGLE + 0.05;
/** If the reel moves by less than this in a frame, it is drawn without motion blur. In px. */
const MIN_BLUR_PX = 2.5;
/**
 * The width of a symbol's outline, as a share of the symbol's size, and how many copies of the picture form
 * it.
 */
const OUTLINE_WIDTH = 0.024;
const OUTLINE_COPIES = 16;

export interface SymbolPictures {
  /**
   * Returns a prize's symbol with its outline and shadow, drawn for this size in pixels. Undefined until the
   * picture has loaded.
   */
  getSprite(prize: number, size: number): HTMLCanvasElement | undefined;
}

/** Loads the pictures of all prizes. `onLoad` is called for each one. */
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
        // Draw the outline: copies of the picture, each moved a little in another direction.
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
  /** The symbols on the drum. Fill in those for the next spin before it starts. */
  strip: ReelStrip;
  /** Turns the reel by this plan. `startsAt`: the time in ms, as in `performance.now()`. */
  start(plan: ReelPlan, startsAt: number): void;
  /** Draws the reel as it looks at this time. Returns whether it is turning. */
  draw(now: number): boolean;
  /** Ends the spin: the reel shows the symbols at which it has stopped. */
  finish(): void;
  repaint(): void;
  /** Returns how far the drum has turned, in symbols. At 3, the symbol at position 3 is on the payline. */
  position(): number;
}

export const createReel = (
  canvas: HTMLCanvasElement,
  symbolPictures: SymbolPictures,
  strip: ReelStrip,
  getScale: () => number,
): Reel => {
  let currentSpin: { plan: ReelPlan; startsAt: number } | undefined;
  let position = 0;
  let drawnPosition = 0;

  const drawSymbols = (pen: CanvasRenderingContext2D, drumPosition: number, size: number): void => {
    for (
      let symbolPosition = Math.ceil(drumPosition - VISIBLE_SYMBOLS);
      symbolPosition <= drumPosition + VISIBLE_SYMBOLS;
      symbolPosition++
    ) {
      const prize = reel.strip.get(symbolPosition);
      const angle = (drumPosition - symbolPosition) * SYMBOL_ANGLE;
      const symbol = prize === undefined ? undefined : symbolPictures.getSprite(prize, size);
      if (!symbol || Math.abs(angle) >= Math.PI / 2) continue;
      const height = SYMBOL_SIZE * Math.cos(angle);
      const y = PAYLINE_CENTER.y + DRUM_RADIUS * Math.sin(angle);
      pen.drawImage(symbol, PAYLINE_CENTER.x - SYMBOL_SIZE / 2, y - height / 2, SYMBOL_SIZE, height);
    }
  };

  /**
   * Draws motion blur: several transparent copies along the way since the last frame. A single sharp picture
   * would flicker.
   */
  const paint = (): void => {
    const { pen, w, h, pixelRatio } = screen;
    if (!pen) return;
    pen.clearRect(0, 0, w, h);
    const size = Math.max(8, Math.round(SYMBOL_SIZE * pixelRatio));
    const distance = position - drawnPosition;
    const distancePx = Math.abs(distance) * DRUM_RADIUS * SYMBOL_ANGLE;
    const copies =
      prefersReducedMotion() || distancePx < MIN_BLUR_PX ? 1 : Math.min(9, Math.ceil(distancePx / 2.6));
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
