import type { TextKey } from '../../kit/kit.ts';

type Row = readonly [
  id: string,
  min: number,
  w: number,
  speed: number,
  band: readonly [top: number, bottom: number],
  bb: readonly [left: number, top: number, right: number, bottom: number],
];

const ROWS: readonly Row[] = [
  ['clown', 1, 60, 80, [0, 0.72], [6, 40, 249, 216]],
  ['tang', 10, 66, 72, [0.02, 0.76], [6, 30, 249, 226]],
  ['bluetang', 30, 74, 68, [0.04, 0.8], [6, 40, 249, 216]],
  ['puffer', 99, 78, 44, [0.15, 0.9], [6, 21, 249, 235]],
  ['octopus', 199, 88, 26, [0.3, 1], [6, 19, 249, 236]],
  ['turtle', 499, 112, 40, [0.25, 0.95], [6, 47, 249, 209]],
  ['shark', 999, 152, 50, [0.3, 0.95], [6, 43, 249, 213]],
  ['whale', 4999, 200, 30, [0.4, 1], [6, 23, 249, 233]],
];

/** What a viewer's coins have grown into. */
export interface Species {
  /** Its picture's name, too */
  id: string;
  tier: number;
  /** The coins that it takes */
  min: number;
  name: TextKey;
  /** Drawn size in design pixels */
  w: number;
  h: number;
  /** Design pixels a second */
  speed: number;
  /** The depths that it keeps to, as shares of its water from the top */
  band: readonly [top: number, bottom: number];
  /** Where the animal lies in its picture of 256 × 256 */
  bb: readonly [left: number, top: number, right: number, bottom: number];
  /** It looks at the viewer, and never turns */
  octo: boolean;
  /** Its picture faces left */
  left: boolean;
}

export const SPECIES: readonly Species[] = ROWS.map(([id, min, w, speed, band, bb], tier) => ({
  id,
  tier,
  min,
  name: `aquarium.${id}` as TextKey,
  w,
  h: (w * (bb[3] - bb[1])) / (bb[2] - bb[0]),
  speed,
  band,
  bb,
  octo: id === 'octopus',
  left: id === 'whale',
}));

export const CHEST_BB = [7, 6, 248, 249] as const;

export const speciesOf = (tier: number): Species => SPECIES[tier] ?? (SPECIES[0] as Species);

/** The largest animal that so many coins make. */
export const tierOf = (total: number): number =>
  Math.max(0, SPECIES.filter(({ min }) => min <= total).length - 1);
