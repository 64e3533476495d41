import { TANK_INSIDE, SURFACE_Y } from './tank.ts';

/** A round wave where something has fallen into the water. */
interface Ripple {
  x: number;
  /** The age in s. */
  t: number;
  /** The height (amplitude) at the start. */
  a: number;
}

/** 1 is to the right, -1 to the left. */
type Direction = number;

/** The crest of a big wave that crosses the tank. */
export interface Swell {
  /** Where the crest starts. */
  x0: number;
  dir: Direction;
  /** The age in s. */
  t: number;
  /** The height (amplitude) at the start. */
  a: number;
}

/** An air bubble. It rises, and sways from side to side. */
interface Bubble {
  x: number;
  y: number;
  /** The radius. */
  r: number;
  /** The rising speed. */
  v: number;
  /** The phase of the swaying. */
  ph: number;
  /** The speed of the swaying. */
  w: number;
}

const SURFACE_POINTS = 45;
const MAX_RIPPLES = 8;
const MAX_BUBBLES = 140;

/** The surface is drawn as a line through points. These are their x, from left to right. */
export const surfX: readonly number[] = Array.from(
  { length: SURFACE_POINTS },
  (_, i) => TANK_INSIDE.left - 4 + ((TANK_INSIDE.right - TANK_INSIDE.left + 8) * i) / (SURFACE_POINTS - 1),
);

/** Creates the moving surface of the water, and the bubbles that rise to it. */
export const createWater = (random = Math.random, isMotionReduced = false) => {
  let now = 0;
  let ripples: Ripple[] = [];
  let swell: Swell | undefined;
  let bubbles: Bubble[] = [];
  /** The current y of the points in `surfX`. */
  const surfYs = surfX.map(() => SURFACE_Y);

  const surfaceAt = (x: number): number => {
    let y = SURFACE_Y + 2.2 * Math.sin(0.025 * x + 1.6 * now) + 1.3 * Math.sin(0.061 * x - 2.3 * now);
    for (const { x: rippleX, t: age, a: startHeight } of ripples) {
      const distance = Math.abs(x - rippleX);
      y +=
        startHeight *
        Math.exp(-2.4 * age - distance / (40 + 170 * age)) *
        Math.sin(0.11 * distance - 13 * age);
    }
    if (swell) {
      const { x0: startX, dir, t: age, a: startHeight } = swell;
      const height = startHeight * Math.exp(-0.9 * age);
      const crest = startX + dir * 620 * age;
      y -= height * Math.exp(-((x - crest) ** 2) / (2 * 95 ** 2));
      y += 0.35 * height * Math.exp(-1.6 * age) * Math.sin(0.03 * x - 7 * age);
    }
    return y;
  };

  return {
    surfYs,
    surfaceAt,
    bubbles: (): readonly Bubble[] => bubbles,
    swell: () => swell,
    addRipple(x: number, a: number) {
      ripples = [...ripples, { x, t: 0, a }].slice(-MAX_RIPPLES);
    },
    /** Lets a big wave cross the tank. */
    startSwell(dir: Direction) {
      swell = { x0: dir > 0 ? -100 : 820, dir, t: 0, a: 26 };
    },
    bubblesAt(x: number, y: number, count: number, size = 4) {
      for (let i = 0; i < count && bubbles.length < MAX_BUBBLES; i++) {
        bubbles.push({
          x: x + (random() - 0.5) * 24,
          y: y + (random() - 0.5) * 16,
          r: size * (0.5 + 0.8 * random()),
          v: 40 + 50 * random(),
          ph: 6.28 * random(),
          w: 0.6 + 1.2 * random(),
        });
      }
    },
    updateSurface(seconds: number) {
      now += seconds;
      for (const ripple of ripples) ripple.t += seconds;
      ripples = ripples.filter(({ t }) => t < 2.2);
      if (swell && (swell.t += seconds) >= 3) swell = undefined;
      for (const [i, x] of surfX.entries()) surfYs[i] = surfaceAt(x);
    },
    updateBubbles(seconds: number) {
      for (const bubble of bubbles) {
        bubble.v = Math.min(140, bubble.v + 30 * seconds);
        bubble.y -= bubble.v * seconds * (isMotionReduced ? 0.6 : 1);
        bubble.x += Math.sin(3 * bubble.w * now + bubble.ph) * 18 * seconds;
      }
      bubbles = bubbles.filter(({ x, y, r }) => y >= surfaceAt(x) + r);
    },
  };
};
export type Water = ReturnType<typeof createWater>;
