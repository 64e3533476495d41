import type { RandomSource } from '../../kit/kit.ts';
import { burstRadius, tierOf } from './burstSize.ts';

/** A rocket's way up, px and seconds */
export interface Course {
  tier: number;
  /** Of the burst */
  radius: number;
  /** Of the picture */
  size: number;
  from: { x: number; y: number };
  apex: { x: number; y: number };
  lasts: number;
}

const clamp = (value: number, low: number, high: number): number => Math.max(low, Math.min(high, value));

/** `scale` is the streamer's; the higher a shell's worth, the nearer to the middle it bursts, to have room. */
export const courseOf = (
  worth: number,
  { w, h, scale, isStill }: { w: number; h: number; scale: number; isStill: boolean },
  chance: RandomSource,
): Course => {
  const short = Math.min(w, h);
  const tier = tierOf(worth);
  const radius = burstRadius(tier, short, scale);
  const size = clamp(short * 0.085 * Math.sqrt(scale) * (1 + 0.45 * tier), 18, 110);
  const top = Math.min(0.95 * radius + 8, 0.5 * h);
  const bottom = Math.max(top + 1, Math.min(0.58 * h, h - 0.9 * radius));
  const from = { x: w * (0.14 + 0.72 * chance()), y: h + 0.7 * size };
  const edge = Math.min(1.02 * radius, 0.45 * w);
  const apex = {
    x: clamp(from.x + w * (chance() - 0.5) * 0.18, edge, w - edge),
    y: top + (bottom - top) * chance(),
  };
  const lasts = isStill ? 520 : 820 + 520 * Math.min(1, (from.y - apex.y) / h) + 160 * tier;
  return { tier, radius, size, from, apex, lasts: lasts / 1000 };
};
