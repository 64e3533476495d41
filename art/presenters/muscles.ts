import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { bell, clamp, step } from './curves.ts';
import { lidArch, lidRise } from './features.ts';
import type { Place } from './human.ts';
import { lookOf } from './looks.ts';

/** Left corner of the closed mouth on the free model, where everybody's is in one place */
const CORNER = { x: 0.262, y: 6.612 };

/** The lips' colour, from 0 to 1: it reaches the corners. */
export function lipColour(x: number, y: number): number {
  const aside = clamp(Math.abs(x) / 0.272);
  // The upper one dips in its middle.
  const top = 0.09 * (1 - aside ** 2) ** 0.8 - 0.012 * bell(x, 0.035);
  const bottom = 0.122 * (1 - aside ** 2.2) ** 0.85;
  const [over, under] = [y - CORNER.y - top, CORNER.y - bottom - y];
  return step(0.017, -0.016, Math.max(over, under)) * step(0.282, 0.235, Math.abs(x));
}

interface Spot {
  /** On the free model; for what has two sides, x grows towards its own. */
  x: number;
  y: number;
  z: number;
  /** 1 on the lower lip, 0 on the upper one */
  low: number;
}
type Unit = (spot: Spot) => Place;

/** 0 in the middle, 1 at the corner, and out into the cheek */
const aside = (x: number, power: number, reach = 0.2) =>
  x <= 0 ? 0 : x < CORNER.x ? (x / CORNER.x) ** power : bell(x - CORNER.x, reach);
/** Of what lies before the teeth: 1 at the lips, 0 at nose and chin */
const near = (y: number, above: number, below: number) => bell(y - CORNER.y, y > CORNER.y ? above : below);
/** Lips are fast to each other at the corners. */
const between = (x: number, power = 2) => 1 - clamp(Math.abs(x) / CORNER.x) ** power;
/** How much of what the upper and the lower lip do is the same, 0 to 1 */
export const fastAt = (x: number, y: number, z: number) =>
  (1 - between(x)) * bell(Math.max(0, Math.abs(x) - CORNER.x), 0.1) * near(y, 0.09, 0.09) * step(1.1, 1.3, z);
/** Skin that goes outwards follows the teeth back. */
const BACK = -0.62;

const smile: Unit = ({ x, y, z }) => {
  const face = step(0.75, 1.15, z);
  const out = 0.08 * aside(x, 1.15, 0.17) * near(y, 0.17, 0.16) * face;
  const up = 0.08 * aside(x, 2, 0.17) * near(y, 0.2, 0.15) * face;
  // Lips that are stretched are thinner, and lie on the teeth.
  const thin = step(-0.12, 0.12, x) * bell(Math.max(0, x - 0.1), 0.16) * near(y, 0.1, 0.12) * face;
  const cheek = bell(x - 0.42, 0.15) * bell(y - 6.88, 0.15) * face;
  // From the nose's wing down beside the mouth
  const fold = bell(x - 0.2 - 0.55 * (6.9 - y), 0.035) * step(6.58, 6.68, y) * step(6.95, 6.85, y) * face;
  return [
    out + 0.004 * cheek,
    up + 0.035 * cheek - 0.25 * (y - CORNER.y) * thin,
    BACK * out + 0.028 * cheek - 0.007 * fold - 0.015 * thin,
  ];
};
/** In decimetres: it lifts the skin from the lid's fold up to the forehead. */
const brow =
  (at: number, wide: number): Unit =>
  ({ x, y, z }) => [
    0,
    Math.max(0, bell(x - at, wide) - 0.02) * step(7.35, 7.45, y) * step(7.8, 7.5, y) * step(0.8, 1.1, z),
    0,
  ];
const UNITS = {
  smile,
  frown: ({ x, y, z }) => {
    const face = step(0.75, 1.15, z);
    const down = 0.05 * aside(Math.abs(x), 2, 0.12) * near(y, 0.12, 0.16) * face;
    const lift = 0.016 * bell(x, 0.16) * near(y, 0.06, 0.2) * face;
    // Lips that smile no more would be thick.
    const thinner = 0.25 * (y - CORNER.y) * bell(x, 0.2) * near(y, 0.1, 0.12) * face;
    return [0, lift - down - thinner, 0.4 * lift];
  },
  wide: ({ x, y, z }) => {
    const out = 0.11 * aside(Math.abs(x), 1, 0.16) * near(y, 0.14, 0.16) * step(0.75, 1.15, z);
    return [Math.sign(x) * out, 0, BACK * out];
  },
  pucker: ({ x, y, z, low }) => {
    const inwards = 0.125 * aside(Math.abs(x), 1, 0.14) * near(y, 0.14, 0.15) * step(0.9, 1.2, z);
    const forward = 0.13 * bell(x, 0.2) * near(y, 0.1, 0.11) * step(1.2, 1.45, z);
    // A smile's corners come down, or the opening would be a wedge.
    const down = 0.085 * aside(Math.abs(x), 2, 0.1) * near(y, 0.1, 0.12) * step(0.9, 1.2, z);
    const thinner = 0.2 * (y - CORNER.y) * bell(x, 0.2) * near(y, 0.1, 0.12);
    // Round, not as wide as the lips
    const open = 0.2 * low * between(x, 1.3) * near(y, 0.2, 0.16) * step(1.2, 1.4, z);
    return [-Math.sign(x) * inwards, -thinner - open - down, forward - BACK * inwards * 0.6];
  },
  upperUp: ({ x, y, z, low }) => {
    // The lip's inner side would hang out from under it.
    const inner = step(0.02, 0.045, 1.553 - 1.9 * x * x - z);
    const up = (0.1 + 0.03 * inner) * between(x) * (1 - low) * near(y, 0.12, 0.2) * step(1.2, 1.4, z);
    return [0, up, -0.2 * up];
  },
  lowerDown: ({ x, y, z, low }) => {
    const down = 0.15 * between(x, 3) * low * near(y, 0.2, 0.16) * step(1.2, 1.4, z);
    return [0, -down, -0.2 * down];
  },
  /** Cheeks rise towards the eyes, and push the lower lids up. */
  cheek: ({ x, y, z }) => {
    const by = bell(x - 0.4, 0.17) * bell(y - 6.96, 0.15) * step(0.75, 1.15, z);
    return [0, 0.035 * by, 0.04 * by];
  },
  under: ({ x, y, z }) => lidRise(x, y, z),
  inner: brow(0.17, 0.13),
  middle: brow(0.36, 0.11),
  outer: brow(0.54, 0.12),
  // A closed lid lies on the eye, not in it.
  lidOut: ({ x, y, z }) => [0, 0, 0.03 * bell(x - 0.33, 0.12) * bell(y - 7.34, 0.06) * step(1.1, 1.3, z)],
  /** The lower lid rises out of its arch: closed lids meet in a line, and laughing ones are merry. */
  meet: ({ x, y, z }) => [0, x > 0 ? lidArch(x, y, z) : 0, 0],
} as const satisfies Record<string, Unit>;

/** The finer mesh rounds the lips off, and would leave a hole at either corner. */
const shutCorner = (x: number, y: number) =>
  0.006 *
  (1 - 2 * step(CORNER.y - 0.009, CORNER.y + 0.007, y)) *
  bell(y - CORNER.y, 0.035) *
  step(0.14, 0.2, Math.abs(x)) *
  step(0.275, 0.255, Math.abs(x));

type Side = 'L' | 'R';
type Moves = readonly (readonly [unit: keyof typeof UNITS, weight: number, side?: Side])[];

const EYE_WIDE: Moves = [
  ['smile', -0.5],
  ['wide', -0.08],
];
const LOOK_UNITS = {
  under: ['under'],
  inner: ['inner'],
  middle: ['middle'],
  outer: ['outer'],
  innerL: ['inner', 'L'],
  middleL: ['middle', 'L'],
  outerL: ['outer', 'L'],
} as const;
const looksOf = (name: Morph): Moves =>
  lookOf(name).flatMap(({ part, weight, side }) => {
    if (part === 'lid' || part === 'open') return [];
    const [unit, own = side] = LOOK_UNITS[part];
    return [[unit, weight, own] as const];
  });

/** What they do in each of the page's moves, beside those of `moves.ts` */
const MUSCLES: Readonly<Partial<Record<Morph, Moves>>> = {
  // Right takes back what left adds, so only a crooked smile has one corner up.
  smile_L: [
    ['smile', 5.5, 'L'],
    ['smile', -2.8, 'R'],
    ['upperUp', 0.5],
    ['lowerDown', 0.75],
    ['cheek', 0.35],
  ],
  smile_R: [
    ['smile', -3.7, 'L'],
    ['smile', 4.6, 'R'],
    ['upperUp', 0.5],
    ['lowerDown', 0.75],
    ['cheek', 0.35],
  ],
  squint_L: [
    ['cheek', 1, 'L'],
    ['meet', 0.5, 'L'],
  ],
  squint_R: [
    ['cheek', 1, 'R'],
    ['meet', 0.5, 'R'],
  ],
  blink_L: [
    ['lidOut', 1, 'L'],
    ['meet', 1, 'L'],
  ],
  blink_R: [
    ['lidOut', 1, 'R'],
    ['meet', 1, 'R'],
  ],
  // Raised brows smile with their teeth; eyes as wide as a surprise's take that back.
  browUp: [
    ['smile', 0.7],
    ['upperUp', 0.5],
    ['lowerDown', 0.35],
  ],
  browDown: [['smile', -0.6]],
  eyeWide_L: EYE_WIDE,
  eyeWide_R: EYE_WIDE,
  browInnerUp: [
    ['lowerDown', -0.1],
    ['smile', -0.3],
    ['cheek', -0.5],
  ],
  // More than half of it is let go while words are spoken.
  frown: [
    ['smile', -0.75],
    ['wide', 1.1],
    ['cheek', -0.5],
    ['frown', 0.5],
    ['lowerDown', 0.85],
  ],
  // Who stretches the lips opens them less, and shows the upper teeth.
  wide: [
    ['wide', 1.7],
    ['lowerDown', 0.35],
    ['upperUp', 0.5],
  ],
  // A short word reaches a third of it, a long "u" two thirds: lips must neither stay wide nor cross.
  pucker: [
    ['pucker', 1],
    ['smile', -1.7],
  ],
  upperLipUp: [
    ['smile', -0.3],
    ['wide', -0.6],
    ['upperUp', 0.75],
  ],
  lowerLipDown: [
    ['lowerDown', 1.8],
    ['upperUp', 0.6],
    ['smile', 0.3],
  ],
};

const SIDED = new Set(['smile', 'cheek', 'lidOut', 'meet', 'under', 'inner', 'middle', 'outer']);

/** What a mouth does in the page's moves beyond what others' do */
export type Accent = Readonly<Partial<Record<Morph, Readonly<Partial<Record<keyof typeof UNITS, number>>>>>>;

function moved(moves: Moves, spot: Spot): Place {
  const sum = [0, 0, 0];
  for (const [unit, weight, side] of moves) {
    const of = UNITS[unit];
    const isSided = SIDED.has(unit);
    for (const to of isSided ? [1, -1] : [1]) {
      if (side && (side === 'L') !== to > 0) continue;
      const [x, y, z] = of({ ...spot, x: to * spot.x });
      sum[0] += weight * to * x;
      sum[1] += weight * y;
      sum[2] += weight * z;
    }
  }
  return [sum[0], sum[1], sum[2]];
}

const ALL = Object.fromEntries(
  MORPHS.map((name): [Morph, Moves] => [name, [...(MUSCLES[name] ?? []), ...looksOf(name)]]),
) as Record<Morph, Moves>;
/** What nobody would see is left out: it would only fill the file. */
export function muscleMove(name: Morph, spot: Spot, accent: Accent = {}): Place {
  const own = Object.entries(accent[name] ?? {}) as [keyof typeof UNITS, number][];
  const [x, y, z] = moved([...ALL[name], ...own], spot);
  const share = step(0.002, 0.004, Math.hypot(x, y, z));
  return [share * x, share * y, share * z];
}

/**
 * The upper lip lies over the lower one, or the jaw, which never quite closes within a sentence, would keep them apart at
 * an "m".
 */
export function restingMouth(spot: Spot, { smile: share, joy }: { smile: number; joy: number }): Place {
  const joined: Moves = [
    ['smile', 1.6 * share],
    ['cheek', joy],
    ['under', joy],
  ];
  const [x, y, z] = moved(joined, spot);
  const by = between(spot.x) * step(1.2, 1.4, spot.z);
  const up = 0.092 * by * spot.low * near(spot.y, 0.2, 0.22);
  const down = 0.023 * by * (1 - spot.low) * near(spot.y, 0.08, 0.2);
  return [x, y + up - down + (spot.z > 1.2 ? shutCorner(spot.x, spot.y) : 0), z - 0.3 * up];
}
