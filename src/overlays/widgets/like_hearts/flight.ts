import { type RandomSource, ease } from '../../kit/kit.ts';

export type Origin = 'bottom' | 'bottom-right' | 'bottom-left' | 'center';

export interface Point {
  x: number;
  y: number;
}

/** Where hearts fly, px */
export interface Sky {
  w: number;
  h: number;
  /** A heart's size in it */
  heart: number;
  origin: Origin;
  /** They rise upright and a short way */
  isStill: boolean;
}

export interface Launch {
  from: Point;
  scale?: number;
  /** A fan burst throws its hearts before they rise: how far, and for how many seconds */
  throwX?: number;
  throwY?: number;
  throwFor?: number;
  /** Share of the way to the top */
  rise?: number;
}

/** px, seconds and radians */
export interface Flight {
  from: Point;
  size: number;
  climb: number;
  life: number;
  lean: number;
  sway: number;
  /** Hz */
  pace: number;
  phase: number;
  tilt: number;
  rock: number;
  throwX: number;
  throwY: number;
  throwFor: number;
}

export interface Pose extends Point {
  size: number;
  tilt: number;
  opacity: number;
}

/** To either side of 0 */
const around = (chance: RandomSource): number => 2 * chance() - 1;

/** From a corner they curve in towards the middle, elsewhere to both sides. */
const leanOf = ({ w, origin }: Sky, chance: RandomSource): number => {
  if (origin === 'bottom' || origin === 'center') return around(chance) * 0.2 * w;
  const inwards = origin === 'bottom-right' ? -1 : 1;
  return inwards * w * (0.02 + 0.26 * chance()) + around(chance) * 0.05 * w;
};

/** Each draws its own way up, so that they spread instead of following one another. */
export const launch = (
  sky: Sky,
  { from, scale = 1, throwX = 0, throwY = 0, throwFor = 0.7, rise }: Launch,
  chance: RandomSource,
): Flight => {
  const { w, h, isStill } = sky;
  const size = sky.heart * scale * (0.82 + 0.3 * chance());
  const thrown = isStill ? { x: 0, y: 0 } : { x: throwX, y: throwY };
  const room = from.y + thrown.y - Math.max(0.7 * size, 0.04 * h);
  const climb = Math.max(0.5 * size, room) * (rise ?? 0.62 + 0.34 * chance()) * (isStill ? 0.35 : 1);
  const life = Math.max(isStill ? 2.2 : 1.9, Math.min(4.4, climb / (h * (0.2 + 0.1 * chance()))));
  const sway = isStill ? 0 : size * (0.3 + 0.45 * chance());
  const x = from.x + around(chance) * 0.3 * size;
  const end = x + thrown.x + leanOf(sky, chance);
  const margin = 0.55 * size + sway;
  const kept = Math.min(Math.max(margin, w - margin), Math.max(margin, end));
  return {
    from: { x, y: from.y },
    size,
    climb,
    life,
    lean: isStill ? 0 : kept - x - thrown.x,
    sway,
    pace: 0.45 + 0.45 * chance(),
    phase: 2 * Math.PI * chance(),
    tilt: isStill ? 0 : around(chance) * 0.2,
    rock: isStill ? 0 : 0.08 + 0.12 * chance(),
    throwX: thrown.x,
    throwY: thrown.y,
    throwFor,
  };
};

/** Where a heart is `t` seconds after it left. It rocks with its sway, and never turns over. */
export const poseAt = (flight: Flight, t: number, width: number): Pose => {
  const { from, life, sway, pace, phase } = flight;
  const p = t / life;
  const thrown = ease.outCubic(Math.min(1, t / flight.throwFor));
  const swing = 2 * Math.PI * pace * t + phase;
  const size = flight.size * (t < 0.3 ? 0.25 + 0.75 * ease.outBack(t / 0.3) : 1) * (1 + 0.1 * p);
  const x =
    from.x +
    flight.lean * (0.35 * p + 0.65 * p * p) +
    sway * Math.sin(swing) * Math.min(1, 2.2 * t) +
    flight.throwX * thrown;
  return {
    // The frame may have become narrower meanwhile.
    x: Math.max(size / 2, Math.min(width - size / 2, x)),
    y: from.y - flight.climb * (1 - (1 - p) ** 1.4) + flight.throwY * thrown,
    size,
    tilt: flight.tilt + flight.rock * Math.cos(swing),
    opacity: Math.min(1, t / 0.1) * (p > 0.72 ? (1 - p) / 0.28 : 1),
  };
};

/** How far a fan opens, and how far it leans in from a corner, radians */
const FAN = 2.3;
const FAN_LEAN = { bottom: 0, 'bottom-right': -0.42, 'bottom-left': 0.42 } as const;

/** As far as the frame's edge lets it fly */
const reach = ({ w, h, heart }: Sky, { x, y }: Point, dx: number, dy: number): number => {
  const margin = 0.7 * heart;
  const across = Math.abs(dx) > 0.01 ? ((dx > 0 ? w - margin : margin) - x) / dx : Infinity;
  const upright = Math.abs(dy) > 0.01 ? ((dy > 0 ? h - margin : margin) - y) / dy : Infinity;
  return Math.min(across, upright);
};

/** Hearts thrown in an arc, or all the way round from the middle; each goes on rising, back into the stream. */
export const fan = (sky: Sky, from: Point, count: number, chance: RandomSource): Launch[] =>
  Array.from({ length: count }, (_, i) => {
    const angle =
      sky.origin === 'center'
        ? (i / count) * 2 * Math.PI + 0.3 * chance()
        : -Math.PI / 2 + FAN_LEAN[sky.origin] + (i / (count - 1) - 0.5) * FAN + (chance() - 0.5) * 0.18;
    const dx = Math.cos(angle);
    const dy = 0.85 * Math.sin(angle);
    const wanted = 0.5 * Math.min(sky.w, sky.h) * (0.35 + 0.55 * chance());
    const far = Math.max(0.4 * sky.heart, Math.min(wanted, reach(sky, from, dx, dy)));
    return {
      from,
      scale: 1.05 + 0.35 * chance(),
      throwX: dx * far,
      throwY: dy * far,
      throwFor: 0.5 + 0.3 * chance(),
      rise: 0.3 + 0.35 * chance(),
    };
  });
