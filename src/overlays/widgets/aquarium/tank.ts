import type { Species } from './species.ts';

/** In design pixels, like every place and length in this folder */
export const WIDTH = 720;
export const HEIGHT = 520;

export const TANK = { x: 14, y: 30, width: 692, height: 462, round: 30 };
/** Within the glass */
export const INNER = { left: 20, right: 700, top: 36, bottom: 486 };
/** The water at rest, the middle of the sand's top, and the stand below it */
export const SURFACE = 66;
export const SAND = 430;
export const FLOOR = 472;

export const sandY = (x: number): number => SAND + 6 * Math.sin(0.018 * x) + 4 * Math.sin(0.041 * x + 1.3);

const CHEST_X = 612;
const CHEST_WIDTH = 118;
const CHEST_BOTTOM = sandY(CHEST_X) + 16;
export const CHEST = {
  x: CHEST_X,
  width: CHEST_WIDTH,
  bottom: CHEST_BOTTOM,
  /** Where coins fall in */
  mouth: { x: 608, y: CHEST_BOTTOM - 0.62 * CHEST_WIDTH },
};

export interface Area {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** Where an animal's middle may be: its name stays above the sand. */
export const swimArea = ({ w, h }: Pick<Species, 'w' | 'h'>, hasNames: boolean): Area => {
  const top = SURFACE + 14 + h / 2;
  return {
    left: INNER.left + 10 + w / 2,
    right: INNER.right - 10 - w / 2,
    top,
    bottom: Math.max(top, SAND - 6 - h / 2 - (hasNames ? 22 : 4)),
  };
};

export const clamp = (value: number, low: number, high: number): number =>
  Math.min(high, Math.max(low, value));
