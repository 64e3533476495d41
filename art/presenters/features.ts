import { bell, mix, step } from './curves.ts';
import type { Place } from './human.ts';

/** Places are those on the free model, where everybody's nose is in one place; x has two sides. */
type Feature = (x: number, y: number, z: number) => Place;

/** Edges of the upper and the lower lid on the free model, from the nose outwards */
export const lidsAt = (aside: number): [upper: number, lower: number] => [
  7.333 - 2.3 * (aside - 0.325) ** 2,
  7.2405 + (aside < 0.33 ? 1.2 : 2.9) * (aside - 0.33) ** 2,
];
/** How far forward the middle of their rims is: 0.015 behind it they touch the eye, 0.02 before it lashes grow. */
export const rimAt = (aside: number) => 1.377 - (aside < 0.31 ? 2 : 3.3) * (aside - 0.31) ** 2;
/** Of a place between them: 0 at the eye, 1 at the lashes */
const frontOf = (x: number, z: number) => step(-0.012, 0.012, z - rimAt(Math.abs(x)));
/** Lower lids hang in an arch, and their rims can be seen. */
export const lidArch = (x: number, y: number, z: number) =>
  0.015 *
  bell(Math.abs(x) - 0.325, 0.085) *
  step(7.285, 7.262, y) *
  step(7.08, 7.22, y) *
  step(1.15, 1.3, z) *
  mix(0.5, 1, frontOf(x, z));

/** The lower lid rises to an arch. */
export const lidRise = (x: number, y: number, z: number): Place => {
  const up = 0.017 * bell(x - 0.32, 0.19) * bell(y - 7.238, y > 7.238 ? 0.03 : 0.06) * step(1.1, 1.3, z);
  return [0, up, 0.5 * up];
};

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
  roundLids: (x, y, z) => [0, -lidArch(x, y, z), 0],
  /** The eyes' inner corners end in a point, before their pink. */
  longCorners: (x, y, z) => {
    const near = bell(Math.abs(x) - 0.2, 0.03) * bell(y - 7.275, 0.035) * step(1.15, 1.3, z);
    return [-0.022 * Math.sign(x) * near * frontOf(x, z), 0.6 * (7.272 - y) * near, 0];
  },
  /** Larger eyes push the skin below them into a fold: it is smoothed out. */
  freshLids: (x, y, z) => {
    const by = bell(Math.abs(x) - 0.33, 0.17) * step(1, 1.2, z);
    return [0, -0.026 * by * bell(y - 7.055, 0.045), 0.024 * by * bell(y - 7.1, 0.06)];
  },
  /** The lower ones rise to an arch, as in somebody who smiles. */
  merryLids: (x, y, z) => lidRise(Math.abs(x), y, z),
  /** Most in its middle, which makes it round. */
  shortChin: (x, y, z) => [
    0,
    (0.03 + 0.05 * bell(x, 0.32)) * step(6.56, 6.3, y) * step(5.85, 6.2, y) * step(0.5, 1, z),
    0,
  ],
  slimNose: (x, y, z) => [-0.3 * x * bell(x, 0.3) * bell(y - 6.92, 0.2) * step(1.1, 1.42, z), 0, 0],
  shortNose: (x, y, z) => [0, 0.05 * bell(x, 0.26) * bell(y - 6.86, 0.15) * step(1.25, 1.45, z), 0],
  /** Its bridge stands out from between the eyes. */
  highNose: (x, y, z) => [0, 0, 0.05 * bell(x, 0.1) * bell(y - 7.14, 0.17) * step(1.1, 1.3, z)],
  /** Narrow wings, arched nostrils, and a small ball at its end */
  roundNose: (x, y, z) => {
    const face = step(1.2, 1.42, z);
    const aside = Math.abs(x);
    const wing = bell(aside - 0.175, 0.06) * bell(y - 6.9, 0.08) * face;
    const arch = bell(aside - 0.095, 0.035) * bell(y - 6.865, 0.03) * face;
    const tip = bell(x, 0.07) * bell(y - 6.88, 0.06) * face;
    return [-0.014 * Math.sign(x) * wing, 0.02 * arch - 0.01 * tip, 0.016 * tip - 0.01 * wing];
  },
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
  /** Its edge is higher, and the way up to the nose shorter. */
  highUpperLip: (x, y, z) => [0, 0.05 * bell(x, 0.2) * bell(y - 6.71, 0.07) * step(1.2, 1.4, z), 0],
  /** What tapers towards the corners is shorter. */
  softCorners: (x, y, z) => [
    -0.03 * Math.sign(x) * bell(Math.abs(x) - 0.262, 0.07) * bell(y - 6.612, 0.12) * step(0.95, 1.25, z),
    0,
    0,
  ],
  /** A smile would turn their tips up. */
  levelCorners: (x, y, z) => [
    0,
    -0.02 * bell(Math.abs(x) - 0.27, 0.05) * bell(y - 6.612, 0.07) * step(0.95, 1.25, z),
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
