import { type ParticleField, burstPresets, mixHex } from '../../kit/kit.ts';

/**
 * Celebrates a reached goal: a ring at `ring`, and confetti from the end of the bar. The confetti stays low,
 * because the frames of goals are usually flat. `barHeight` is the height of the bar.
 */
export const celebrateGoal = (
  particleField: ParticleField,
  accent: string,
  {
    ring,
    barEnd,
    barHeight,
  }: { ring: { x: number; y: number; size: number }; barEnd: DOMPoint; barHeight: number },
): void => {
  particleField.burst(ring.x, ring.y, {
    ...burstPresets.ring,
    size: ring.size * 0.35,
    grow: ring.size * 5,
    life: 520,
    lineWidth: Math.max(3, barHeight * 0.15),
    fade: 0.7,
  });
  particleField.burst(barEnd.x, barEnd.y, {
    count: 46,
    colors: [accent, mixHex(accent, '#ffffff', 0.45), '#ffd75e', '#fff3c4', '#ffffff'],
    angle: -0.79 * Math.PI,
    spread: 1.05,
    speed: [150, 340],
    gravity: 560,
    size: [barHeight * 0.24, barHeight * 0.38],
    life: [1300, 1900],
    drag: 0.975,
    spin: [5, 11],
  });
};
