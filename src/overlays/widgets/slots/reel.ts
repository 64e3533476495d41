import { loadImage, prefersReducedMotion, createSharpCanvas, createSpriteCache } from '../../kit/kit.ts';
import { type SlotPrize, symbolArt } from './board.ts';
import { type Strip, rebase } from './strip.ts';
import { type Stop, positionAt } from './stops.ts';

/* Design pixels on a reel's canvas of 116 × 202; its middle is the payline. */
const MIDDLE = { x: 58, y: 101 };
const RADIUS = 104;
const SYMBOL = 92;
/** Between neighbours on the drum, radians */
const ANGLE = 0.96;
/** Symbols that can be seen on either side of the payline */
const SPAN = Math.PI / 2 / ANGLE + 0.05;
/** Less travel than this in a frame stays sharp, px */
const SHARP = 2.5;
/** The outline of a symbol, as a share of it, and the copies that draw it */
const INK = 0.024;
const INKS = 16;

export interface ReelArt {
  /** A prize's symbol with its shadow, at the screen's own size; none while its picture isn't there */
  get(prize: number, side: number): HTMLCanvasElement | undefined;
}

/** `arrived` runs whenever another picture can be drawn. */
export const reelArt = (prizes: readonly SlotPrize[], arrived: () => void): ReelArt => {
  const cut = createSpriteCache();
  const pictures = new Map<number, HTMLImageElement>();
  for (const { index, img, symbol } of prizes) {
    void loadImage(img || symbolArt(symbol))
      .then((picture) => picture ?? (img ? loadImage(symbolArt(symbol)) : null))
      .then((picture) => {
        if (!picture) return;
        pictures.set(index, picture);
        arrived();
      });
  }

  return {
    get(prize, side) {
      const picture = pictures.get(prize);
      if (!picture) return undefined;
      return cut(`${prize} ${side}`, side, side, (pen) => {
        const k = (0.84 * side) / Math.max(1, picture.naturalWidth, picture.naturalHeight);
        const [width, height] = [picture.naturalWidth * k, picture.naturalHeight * k];
        const [x, y] = [(side - width) / 2, (side - height) / 2 - 0.012 * side];
        pen.imageSmoothingQuality = 'high';
        // The ink around it, as around everything here: its own shape, a little to every side
        for (let i = 0; i < INKS; i++) {
          const angle = (i / INKS) * 2 * Math.PI;
          pen.drawImage(
            picture,
            x + Math.cos(angle) * INK * side,
            y + Math.sin(angle) * INK * side,
            width,
            height,
          );
        }
        pen.globalCompositeOperation = 'source-in';
        pen.fillStyle = '#2a1020';
        pen.fillRect(0, 0, side, side);
        pen.globalCompositeOperation = 'destination-over';
        pen.shadowColor = 'rgba(70, 38, 8, 0.38)';
        pen.shadowBlur = 0.045 * side;
        pen.shadowOffsetY = 0.045 * side;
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
  start(stop: Stop, at: number): void;
  /** Draws the moment; answers whether the reel turns */
  draw(now: number): boolean;
  /** Stands on its stop, for good */
  rest(): void;
  repaint(): void;
  /** Symbols; the whole part tells which is on the payline */
  position(): number;
}

export const drumReel = (canvas: HTMLCanvasElement, art: ReelArt, strip: Strip, k: () => number): Reel => {
  let turn: { stop: Stop; at: number } | undefined;
  let position = 0;
  let drawn = 0;

  const drawAt = (pen: CanvasRenderingContext2D, place: number, side: number): void => {
    for (let j = Math.ceil(place - SPAN); j <= place + SPAN; j++) {
      const prize = reel.strip.get(j);
      const angle = (place - j) * ANGLE;
      const symbol = prize === undefined ? undefined : art.get(prize, side);
      if (!symbol || Math.abs(angle) >= Math.PI / 2) continue;
      const height = SYMBOL * Math.cos(angle);
      const y = MIDDLE.y + RADIUS * Math.sin(angle);
      pen.drawImage(symbol, MIDDLE.x - SYMBOL / 2, y - height / 2, SYMBOL, height);
    }
  };

  /** What moves is drawn several times along its way, each copy fainter: one smear instead of a flicker. */
  const paint = (): void => {
    const { pen, w, h, pixelRatio: ratio } = screen;
    if (!pen) return;
    pen.clearRect(0, 0, w, h);
    const side = Math.max(8, Math.round(SYMBOL * ratio));
    const way = position - drawn;
    const travel = Math.abs(way) * RADIUS * ANGLE;
    const copies = prefersReducedMotion() || travel < SHARP ? 1 : Math.min(9, Math.ceil(travel / 2.6));
    pen.globalAlpha = copies === 1 ? 1 : 1 - 0.12 ** (1 / copies);
    for (let copy = 0; copy < copies; copy++) {
      drawAt(pen, copies === 1 ? position : position - (1.15 * way * copy) / (copies - 1), side);
    }
    drawn = position;
  };

  const repaint = (): void => {
    drawn = position;
    paint();
  };
  const screen = createSharpCanvas(canvas, { scale: k, onResize: () => repaint() });

  const reel: Reel = {
    strip,
    start(stop, at) {
      turn = { stop, at };
      drawn = position;
    },
    draw(now) {
      if (!turn) return false;
      if (now >= turn.at) {
        position = positionAt(turn.stop, now - turn.at);
        paint();
      }
      return true;
    },
    rest() {
      if (!turn) return;
      reel.strip = rebase(reel.strip, turn.stop.on);
      turn = undefined;
      position = 0;
      repaint();
    },
    repaint,
    position: () => position,
  };
  return reel;
};
