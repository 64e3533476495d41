import type { RandomGenerator } from '../../kit/kit.ts';
import { getBurstRadius, tierOf } from './burstSize.ts';

/** A rocket's way from the ground to the point where it bursts. All lengths are in px. */
export interface FlightPath {
  /** The size of all effects, from 0 to 1. See `tierOf`. */
  tier: number;
  burstRadius: number;
  /** The width of the gift's picture. */
  size: number;
  start: { x: number; y: number };
  /** The highest point, where the rocket bursts. */
  apex: { x: number; y: number };
  /** How long the flight takes, in seconds. */
  durationSeconds: number;
}

const clamp = (value: number, low: number, high: number): number => Math.max(low, Math.min(high, value));

/**
 * Plans a flight with a random start and apex. The apex is far enough from the edges for the burst to fit
 * into the frame. `scale` is the streamer's setting, 1 for 100%.
 */
export const createFlightPath = (
  worth: number,
  { w, h, scale, isMotionReduced }: { w: number; h: number; scale: number; isMotionReduced: boolean },
  random: RandomGenerator,
): FlightPath => {
  const frameSize = Math.min(w, h);
  const tier = tierOf(worth);
  const burstRadius = getBurstRadius(tier, frameSize, scale);
  const iconSize = clamp(frameSize * 0.085 * Math.sqrt(scale) * (1 + 0.45 * tier), 18, 110);
  const minApexY = Math.min(0.95 * burstRadius + 8, 0.5 * h);
  const maxApexY = Math.max(minApexY + 1, Math.min(0.58 * h, h - 0.9 * burstRadius));
  const start = { x: w * (0.14 + 0.72 * random()), y: h + 0.7 * iconSize };
  const edge = Math.min(1.02 * burstRadius, 0.45 * w);
  const apex = {
    x: clamp(start.x + w * (random() - 0.5) * 0.18, edge, w - edge),
    y: minApexY + (maxApexY - minApexY) * random(),
  };
  const durationMs = isMotionReduced ? 520 : 820 + 520 * Math.min(1, (start.y - apex.y) / h) + 160 * tier;
  return { tier, burstRadius, size: iconSize, start, apex, durationSeconds: durationMs / 1000 };
};
