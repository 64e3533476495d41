import type { Species } from './species.ts';

/** The widget's size in design pixels. All positions and lengths in this folder are design pixels. */
export const DESIGN_WIDTH = 720;
export const DESIGN_HEIGHT = 520;

export const TANK = { x: 14, y: 30, width: 692, height: 462, radius: 30 };
/** The space inside the glass. */
export const TANK_INSIDE = { left: 20, right: 700, top: 36, bottom: 486 };
/** The y of the water's surface at rest, of the sand's middle height, and of the stand below it. */
export const SURFACE_Y = 66;
export const SAND = 430;
export const FLOOR = 472;

/** Returns the y of the sand's surface at this x. */
export const sandY = (x: number): number => SAND + 6 * Math.sin(0.018 * x) + 4 * Math.sin(0.041 * x + 1.3);

const CHEST_X = 612;
const CHEST_WIDTH = 118;
const CHEST_BOTTOM = sandY(CHEST_X) + 16;
export const CHEST = {
  x: CHEST_X,
  width: CHEST_WIDTH,
  bottom: CHEST_BOTTOM,
  /** Where coins fall in. */
  opening: { x: 608, y: CHEST_BOTTOM - 0.62 * CHEST_WIDTH },
};

export interface SwimArea {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** Returns the area in which the creature's center may be. Its name tag then stays above the sand. */
export const swimArea = ({ w, h }: Pick<Species, 'w' | 'h'>, hasNames: boolean): SwimArea => {
  const top = SURFACE_Y + 14 + h / 2;
  return {
    left: TANK_INSIDE.left + 10 + w / 2,
    right: TANK_INSIDE.right - 10 - w / 2,
    top,
    bottom: Math.max(top, SAND - 6 - h / 2 - (hasNames ? 22 : 4)),
  };
};

export const clamp = (value: number, low: number, high: number): number =>
  Math.min(high, Math.max(low, value));
