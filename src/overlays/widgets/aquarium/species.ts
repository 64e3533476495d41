import type { TextKey } from '../../kit/kit.ts';

type SpeciesRow = readonly [
  id: string,
  minCoins: number,
  width: number,
  speed: number,
  swimDepths: readonly [top: number, bottom: number],
  bodyBounds: readonly [left: number, top: number, right: number, bottom: number],
];

const SPECIES_ROWS: readonly SpeciesRow[] = [
  ['clown', 1, 60, 80, [0, 0.72], [6, 40, 249, 216]],
  ['tang', 10, 66, 72, [0.02, 0.76], [6, 30, 249, 226]],
  ['bluetang', 30, 74, 68, [0.04, 0.8], [6, 40, 249, 216]],
  ['puffer', 99, 78, 44, [0.15, 0.9], [6, 21, 249, 235]],
  ['octopus', 199, 88, 26, [0.3, 1], [6, 19, 249, 236]],
  ['turtle', 499, 112, 40, [0.25, 0.95], [6, 47, 249, 209]],
  ['shark', 999, 152, 50, [0.3, 0.95], [6, 43, 249, 213]],
  ['whale', 4999, 200, 30, [0.4, 1], [6, 23, 249, 233]],
];

/** The species of a creature. The more coins a viewer has given, the larger it is. */
export interface Species {
  /** Also the name of its picture. */
  id: string;
  name: TextKey;
  /** The index in `SPECIES`. */
  tier: number;
  /** A viewer gets this creature after giving this many coins. */
  min: number;
  /** The size in the tank, in design pixels. */
  w: number;
  h: number;
  /** In design pixels per second. */
  speed: number;
  /** The band of depths in which it swims, from 0 at the surface to 1 at the ground. */
  band: readonly [top: number, bottom: number];
  /** The bounding box of the creature in its picture. The picture has 256 × 256 px. */
  bb: readonly [left: number, top: number, right: number, bottom: number];
  /** Whether the species is the octopus, which always faces the viewer and never turns. */
  octo: boolean;
  /** Whether the creature looks to the left in its picture. All others look to the right. */
  left: boolean;
}

export const SPECIES: readonly Species[] = SPECIES_ROWS.map(
  ([id, minCoins, width, speed, swimDepths, bodyBounds], tier) => ({
    id,
    tier,
    min: minCoins,
    name: `aquarium.${id}` as TextKey,
    w: width,
    h: (width * (bodyBounds[3] - bodyBounds[1])) / (bodyBounds[2] - bodyBounds[0]),
    speed,
    band: swimDepths,
    bb: bodyBounds,
    octo: id === 'octopus',
    left: id === 'whale',
  }),
);

export const CHEST_BOUNDS = [7, 6, 248, 249] as const;

export const getSpecies = (tier: number): Species => SPECIES[tier] ?? (SPECIES[0] as Species);

/** Returns the tier for this many coins. */
export const tierOf = (coins: number): number =>
  Math.max(0, SPECIES.filter(({ min }) => min <= coins).length - 1);
