import { INNER, SURFACE } from './tank.ts';

/** A ring on the water where something fell in; age in s */
interface Ripple {
  x: number;
  t: number;
  a: number;
}

/** The crest of a big wave on its way across */
export interface Swell {
  x0: number;
  dir: number;
  t: number;
  a: number;
}

interface Bubble {
  x: number;
  y: number;
  r: number;
  v: number;
  ph: number;
  w: number;
}

const POINTS = 45;
const MOST_RIPPLES = 8;
const MOST_BUBBLES = 140;

export const surfX: readonly number[] = Array.from(
  { length: POINTS },
  (_, i) => INNER.left - 4 + ((INNER.right - INNER.left + 8) * i) / (POINTS - 1),
);

/** The live surface, and what rises to it. */
export const water = (chance = Math.random, isCalm = false) => {
  let now = 0;
  let ripples: Ripple[] = [];
  let swell: Swell | undefined;
  let bubbles: Bubble[] = [];
  const surfYs = surfX.map(() => SURFACE);

  const surfaceAt = (x: number): number => {
    let y = SURFACE + 2.2 * Math.sin(0.025 * x + 1.6 * now) + 1.3 * Math.sin(0.061 * x - 2.3 * now);
    for (const { x: middle, t, a } of ripples) {
      const away = Math.abs(x - middle);
      y += a * Math.exp(-2.4 * t - away / (40 + 170 * t)) * Math.sin(0.11 * away - 13 * t);
    }
    if (swell) {
      const { x0, dir, t, a } = swell;
      const height = a * Math.exp(-0.9 * t);
      const crest = x0 + dir * 620 * t;
      y -= height * Math.exp(-((x - crest) ** 2) / (2 * 95 ** 2));
      y += 0.35 * height * Math.exp(-1.6 * t) * Math.sin(0.03 * x - 7 * t);
    }
    return y;
  };

  return {
    surfYs,
    surfaceAt,
    bubbles: (): readonly Bubble[] => bubbles,
    swell: () => swell,
    ripple(x: number, a: number) {
      ripples = [...ripples, { x, t: 0, a }].slice(-MOST_RIPPLES);
    },
    /** A crest that comes in from the side that its direction leaves behind */
    startSwell(dir: number) {
      swell = { x0: dir > 0 ? -100 : 820, dir, t: 0, a: 26 };
    },
    bubblesAt(x: number, y: number, count: number, size = 4) {
      for (let i = 0; i < count && bubbles.length < MOST_BUBBLES; i++) {
        bubbles.push({
          x: x + (chance() - 0.5) * 24,
          y: y + (chance() - 0.5) * 16,
          r: size * (0.5 + 0.8 * chance()),
          v: 40 + 50 * chance(),
          ph: 6.28 * chance(),
          w: 0.6 + 1.2 * chance(),
        });
      }
    },
    flow(dt: number) {
      now += dt;
      for (const ripple of ripples) ripple.t += dt;
      ripples = ripples.filter(({ t }) => t < 2.2);
      if (swell && (swell.t += dt) >= 3) swell = undefined;
      for (const [i, x] of surfX.entries()) surfYs[i] = surfaceAt(x);
    },
    rise(dt: number) {
      for (const bubble of bubbles) {
        bubble.v = Math.min(140, bubble.v + 30 * dt);
        bubble.y -= bubble.v * dt * (isCalm ? 0.6 : 1);
        bubble.x += Math.sin(3 * bubble.w * now + bubble.ph) * 18 * dt;
      }
      bubbles = bubbles.filter(({ x, y, r }) => y >= surfaceAt(x) + r);
    },
  };
};
export type Water = ReturnType<typeof water>;
