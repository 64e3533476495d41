import { bell, mix, step } from './curves.ts';
import type { Place } from './human.ts';

/** Places are those on the free model, where everybody's nose is in one place; x has two sides. */
type Feature = (x: number, y: number, z: number) => Place;

/** What the free model's own targets lack: each at 1 is as much as a face bears */
const FEATURES = {
  /** From the ears down to the chin */
  slimJaw: (x, y, z) => [-0.1 * x * step(7.05, 6.45, y) * step(5.9, 6.25, y) * step(0.15, 0.6, z), 0, 0],
  slimNeck: (x, y) => [-0.13 * x * step(6.55, 6.2, y) * step(5, 5.6, y) * step(1, 0.75, Math.abs(x)), 0, 0],
  /** The tendons from behind the ears to the throat's hollow, and the collar bones */
  leanNeck: (x, y, z) => {
    const aside = Math.abs(x);
    const front = step(-0.1, 0.35, z);
    const tendon =
      bell(aside - mix(0.13, 0.5, (y - 5.55) / 0.95), 0.075) * step(5.45, 5.6, y) * step(6.4, 6.05, y);
    const throat = bell(x, 0.09) * bell(y - 5.56, 0.1);
    const along = 5.5 + 0.1 * aside;
    const outer = step(0.1, 0.24, aside) * step(1.5, 1.1, aside);
    const bone = bell(y - along, 0.075) * outer;
    const hollow = bell(y - along - 0.17, 0.09) * outer * step(0.3, 0.5, aside);
    return [
      0.025 * Math.sign(x) * tendon * front,
      0.015 * bone * front,
      front * (0.04 * tendon - 0.05 * throat + 0.045 * bone - 0.05 * hollow),
    ];
  },
  shortChin: (_, y, z) => [0, 0.07 * step(6.56, 6.3, y) * step(5.85, 6.2, y) * step(0.5, 1, z), 0],
  slimNose: (x, y, z) => [-0.3 * x * bell(x, 0.3) * bell(y - 6.92, 0.2) * step(1.1, 1.42, z), 0, 0],
  shortNose: (x, y, z) => [0, 0.05 * bell(x, 0.26) * bell(y - 6.86, 0.15) * step(1.25, 1.45, z), 0],
  /** Its bridge stands out from between the eyes. */
  highNose: (x, y, z) => [0, 0, 0.05 * bell(x, 0.1) * bell(y - 7.14, 0.17) * step(1.1, 1.3, z)],
  fullCheeks: (x, y, z) => [
    0,
    0,
    0.04 * bell(Math.abs(x) - 0.42, 0.17) * bell(y - 6.9, 0.17) * step(0.75, 1.15, z),
  ],
  /** Both lips stand out and are thicker in their middle. */
  fullLips: (x, y, z) => [
    0,
    0.3 * (y - 6.612) * bell(x, 0.17) * bell(y - 6.612, 0.12) * step(1.2, 1.4, z),
    0.03 * bell(x, 0.18) * bell(y - 6.6, 0.08) * step(1.2, 1.4, z),
  ],
  thinLowerLip: (x, y, z) => [
    0,
    0.35 * step(6.612, 6.56, y) * (6.612 - y) * bell(y - 6.56, 0.08) * bell(x, 0.25) * step(1.2, 1.4, z),
    0,
  ],
  /** Its edge is higher, and the way up to the nose shorter. */
  highUpperLip: (x, y, z) => [0, 0.05 * bell(x, 0.2) * bell(y - 6.71, 0.07) * step(1.2, 1.4, z), 0],
  /** What tapers towards the corners is shorter. */
  softCorners: (x, y, z) => [
    -0.03 * Math.sign(x) * bell(Math.abs(x) - 0.262, 0.07) * bell(y - 6.612, 0.12) * step(0.95, 1.25, z),
    0,
    0,
  ],
  smallMouth: (x, y, z) => [-0.14 * x * bell(x, 0.4) * bell(y - 6.612, 0.14) * step(0.95, 1.25, z), 0, 0],
} as const satisfies Record<string, Feature>;

export type Features = Readonly<Partial<Record<keyof typeof FEATURES, number>>>;

export function featured(features: Features, x: number, y: number, z: number): Place {
  const sum = [0, 0, 0];
  for (const [name, weight] of Object.entries(features))
    FEATURES[name as keyof typeof FEATURES](x, y, z).forEach((by, k) => (sum[k] += weight * by));
  return [sum[0], sum[1], sum[2]];
}
