import { type ParticleField, burstPresets, mixHex } from '../../kit/kit.ts';

/** A ring where the goal was met, and paper that stays low over the bar: most frames are flat. */
export const goalParty = (
  field: ParticleField,
  accent: string,
  { ring, end, thick }: { ring: { x: number; y: number; size: number }; end: DOMPoint; thick: number },
): void => {
  field.burst(ring.x, ring.y, {
    ...burstPresets.ring,
    size: ring.size * 0.35,
    grow: ring.size * 5,
    life: 520,
    lineWidth: Math.max(3, thick * 0.15),
    fade: 0.7,
  });
  field.burst(end.x, end.y, {
    count: 46,
    colors: [accent, mixHex(accent, '#ffffff', 0.45), '#ffd75e', '#fff3c4', '#ffffff'],
    angle: -0.79 * Math.PI,
    spread: 1.05,
    speed: [150, 340],
    gravity: 560,
    size: [thick * 0.24, thick * 0.38],
    life: [1300, 1900],
    drag: 0.975,
    spin: [5, 11],
  });
};
