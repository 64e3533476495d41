import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { bell, clamp, smoothstep } from './curves.ts';
import { getLidArch, getLidRise } from './features.ts';
import type { Vector } from './human.ts';
import { getLookParts } from './looks.ts';

/** The left corner of the closed mouth on the free model, where every person's mouth is at the same place. */
const MOUTH_CORNER = { x: 0.262, y: 6.612 };

/** Returns how much a point has the lips' colour, from 0 to 1. */
export function getLipShare(x: number, y: number): number {
  const aside = clamp(Math.abs(x) / 0.272);
  // The upper lip's edge dips in its middle.
  const top = 0.09 * (1 - aside ** 2) ** 0.8 - 0.012 * bell(x, 0.035);
  const bottom = 0.122 * (1 - aside ** 2.2) ** 0.85;
  const [over, under] = [y - MOUTH_CORNER.y - top, MOUTH_CORNER.y - bottom - y];
  return smoothstep(0.017, -0.016, Math.max(over, under)) * smoothstep(0.282, 0.235, Math.abs(x));
}

/** A point of the face, by its position on the free model. */
interface FacePoint {
  /**
   * Positive on the left side of the face. For muscles with two sides, it is positive on the muscle's own
   * side.
   */
  x: number;
  y: number;
  z: number;
  /** 1 on the lower lip, 0 on the upper one. */
  low: number;
}
type Unit = (spot: FacePoint) => Vector;

/** 0 in the middle of the mouth, 1 at its corner, then falling towards the cheek. */
const getAsideShare = (x: number, power: number, reach = 0.2) =>
  x <= 0 ? 0 : x < MOUTH_CORNER.x ? (x / MOUTH_CORNER.x) ** power : bell(x - MOUTH_CORNER.x, reach);
/** 1 at the height of the mouth, falling to 0 towards nose and chin. */
const getMouthShare = (y: number, above: number, below: number) =>
  bell(y - MOUTH_CORNER.y, y > MOUTH_CORNER.y ? above : below);
/** 1 in the middle of the lips, 0 at the corners, where both lips are joined. */
const getLipShareBetweenCorners = (x: number, power = 2) => 1 - clamp(Math.abs(x) / MOUTH_CORNER.x) ** power;
/** Returns how much the upper and the lower lip move together at a point, from 0 to 1. */
export const getJoinedLipShare = (x: number, y: number, z: number) =>
  (1 - getLipShareBetweenCorners(x)) *
  bell(Math.max(0, Math.abs(x) - MOUTH_CORNER.x), 0.1) *
  getMouthShare(y, 0.09, 0.09) *
  smoothstep(1.1, 1.3, z);
/** Skin that moves outwards also moves back by this share, because it follows the curve of the teeth. */
const BACK_PER_OUT = -0.62;

const smile: Unit = ({ x, y, z }) => {
  const face = smoothstep(0.75, 1.15, z);
  const out = 0.08 * getAsideShare(x, 1.15, 0.17) * getMouthShare(y, 0.17, 0.16) * face;
  const up = 0.08 * getAsideShare(x, 2, 0.17) * getMouthShare(y, 0.2, 0.15) * face;
  // Stretched lips are thinner and lie on the teeth.
  const thin =
    smoothstep(-0.12, 0.12, x) * bell(Math.max(0, x - 0.1), 0.16) * getMouthShare(y, 0.1, 0.12) * face;
  const cheek = bell(x - 0.42, 0.15) * bell(y - 6.88, 0.15) * face;
  // The fold from the side of the nose down to the corner of the mouth.
  const fold =
    bell(x - 0.2 - 0.55 * (6.9 - y), 0.035) * smoothstep(6.58, 6.68, y) * smoothstep(6.95, 6.85, y) * face;
  return [
    out + 0.004 * cheek,
    up + 0.035 * cheek - 0.25 * (y - MOUTH_CORNER.y) * thin,
    BACK_PER_OUT * out + 0.028 * cheek - 0.007 * fold - 0.015 * thin,
  ];
};
/** Raises a part of a brow, and the skin from the lid's fold up to the forehead. In decimetres. */
const createBrowUnit =
  (at: number, wide: number): Unit =>
  ({ x, y, z }) => [
    0,
    Math.max(0, bell(x - at, wide) - 0.02) *
      smoothstep(7.35, 7.45, y) *
      smoothstep(7.8, 7.5, y) *
      smoothstep(0.8, 1.1, z),
    0,
  ];
/** The face's muscles: each moves the skin at a point. A weight of 1 is an ordinary movement. */
const UNITS = {
  smile,
  frown: ({ x, y, z }) => {
    const face = smoothstep(0.75, 1.15, z);
    const down = 0.05 * getAsideShare(Math.abs(x), 2, 0.12) * getMouthShare(y, 0.12, 0.16) * face;
    const lift = 0.016 * bell(x, 0.16) * getMouthShare(y, 0.06, 0.2) * face;
    // A frowning mouth has no stretched lips: make them thinner, or they would look swollen.
    const thinner = 0.25 * (y - MOUTH_CORNER.y) * bell(x, 0.2) * getMouthShare(y, 0.1, 0.12) * face;
    return [0, lift - down - thinner, 0.4 * lift];
  },
  wide: ({ x, y, z }) => {
    const out =
      0.11 * getAsideShare(Math.abs(x), 1, 0.16) * getMouthShare(y, 0.14, 0.16) * smoothstep(0.75, 1.15, z);
    return [Math.sign(x) * out, 0, BACK_PER_OUT * out];
  },
  pucker: ({ x, y, z, low }) => {
    const inwards =
      0.125 * getAsideShare(Math.abs(x), 1, 0.14) * getMouthShare(y, 0.14, 0.15) * smoothstep(0.9, 1.2, z);
    const forward = 0.13 * bell(x, 0.2) * getMouthShare(y, 0.1, 0.11) * smoothstep(1.2, 1.45, z);
    // Lower the corners of a smiling mouth. Otherwise the opening would be a wedge.
    const down =
      0.085 * getAsideShare(Math.abs(x), 2, 0.1) * getMouthShare(y, 0.1, 0.12) * smoothstep(0.9, 1.2, z);
    const thinner = 0.2 * (y - MOUTH_CORNER.y) * bell(x, 0.2) * getMouthShare(y, 0.1, 0.12);
    // Make the opening round and narrower than the lips.
    const open =
      0.2 * low * getLipShareBetweenCorners(x, 1.3) * getMouthShare(y, 0.2, 0.16) * smoothstep(1.2, 1.4, z);
    return [-Math.sign(x) * inwards, -thinner - open - down, forward - BACK_PER_OUT * inwards * 0.6];
  },
  upperUp: ({ x, y, z, low }) => {
    // Raise the inner side of the lip further, because it would hang out under the lip.
    const inner = smoothstep(0.02, 0.045, 1.553 - 1.9 * x * x - z);
    const up =
      (0.1 + 0.03 * inner) *
      getLipShareBetweenCorners(x) *
      (1 - low) *
      getMouthShare(y, 0.12, 0.2) *
      smoothstep(1.2, 1.4, z);
    return [0, up, -0.2 * up];
  },
  lowerDown: ({ x, y, z, low }) => {
    const down =
      0.15 * getLipShareBetweenCorners(x, 3) * low * getMouthShare(y, 0.2, 0.16) * smoothstep(1.2, 1.4, z);
    return [0, -down, -0.2 * down];
  },
  /** Raises the cheeks towards the eyes. They push up the lower lids. */
  cheek: ({ x, y, z }) => {
    const by = bell(x - 0.4, 0.17) * bell(y - 6.96, 0.15) * smoothstep(0.75, 1.15, z);
    return [0, 0.035 * by, 0.04 * by];
  },
  under: ({ x, y, z }) => getLidRise(x, y, z),
  inner: createBrowUnit(0.17, 0.13),
  middle: createBrowUnit(0.36, 0.11),
  outer: createBrowUnit(0.54, 0.12),
  // Moves a closed lid forward, so that it lies on the eyeball and not in it.
  lidOut: ({ x, y, z }) => [
    0,
    0,
    0.03 * bell(x - 0.33, 0.12) * bell(y - 7.34, 0.06) * smoothstep(1.1, 1.3, z),
  ],
  /** Straightens the arch of the lower lid, so that closed lids meet in a line. */
  meet: ({ x, y, z }) => [0, x > 0 ? getLidArch(x, y, z) : 0, 0],
} as const satisfies Record<string, Unit>;

/** Closes small holes at the corners of the mouth. They appear because `subdivide` rounds the lips. */
const getCornerOffset = (x: number, y: number) =>
  0.006 *
  (1 - 2 * smoothstep(MOUTH_CORNER.y - 0.009, MOUTH_CORNER.y + 0.007, y)) *
  bell(y - MOUTH_CORNER.y, 0.035) *
  smoothstep(0.14, 0.2, Math.abs(x)) *
  smoothstep(0.275, 0.255, Math.abs(x));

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
const getLookMoves = (name: Morph): Moves =>
  getLookParts(name).flatMap(({ part, weight, side }) => {
    if (part === 'lid' || part === 'open') return [];
    const [unit, own = side] = LOOK_UNITS[part];
    return [[unit, weight, own] as const];
  });

/** Which muscles each of the page's morphs uses, in addition to the targets in `morphTargets.ts`. */
const MUSCLES: Readonly<Partial<Record<Morph, Moves>>> = {
  // The right side subtracts what the left one adds. So only a crooked smile raises a single corner.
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
  // Raised brows come with a smile that shows the teeth. In a surprised face, `eyeWide` removes the smile
  // again.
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
  // The page reduces this morph by more than half while the presenter speaks.
  frown: [
    ['smile', -0.75],
    ['wide', 1.1],
    ['cheek', -0.5],
    ['frown', 0.5],
    ['lowerDown', 0.85],
  ],
  // Stretched lips open less and show the upper teeth.
  wide: [
    ['wide', 1.7],
    ['lowerDown', 0.35],
    ['upperUp', 0.5],
  ],
  // A short word uses only a third of this morph, a long "u" two thirds. The lips must look right in both
  // cases.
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

/** A person's own changes to the page's morphs: further muscles with their weights. */
export type Accent = Readonly<Partial<Record<Morph, Readonly<Partial<Record<keyof typeof UNITS, number>>>>>>;

function getOffset(moves: Moves, spot: FacePoint): Vector {
  const sum = [0, 0, 0];
  for (const [unit, weight, side] of moves) {
    const getUnitOffset = UNITS[unit];
    const isSided = SIDED.has(unit);
    for (const to of isSided ? [1, -1] : [1]) {
      if (side && (side === 'L') !== to > 0) continue;
      const [x, y, z] = getUnitOffset({ ...spot, x: to * spot.x });
      sum[0] += weight * to * x;
      sum[1] += weight * y;
      sum[2] += weight * z;
    }
  }
  return [sum[0], sum[1], sum[2]];
}

const ALL_MOVES = Object.fromEntries(
  MORPHS.map((name): [Morph, Moves] => [name, [...(MUSCLES[name] ?? []), ...getLookMoves(name)]]),
) as Record<Morph, Moves>;
/**
 * Returns how far a morph moves a point. Invisibly small movements are left out, because they would only
 * enlarge the file.
 */
export function getMuscleOffset(name: Morph, spot: FacePoint, accent: Accent = {}): Vector {
  const own = Object.entries(accent[name] ?? {}) as [keyof typeof UNITS, number][];
  const [x, y, z] = getOffset([...ALL_MOVES[name], ...own], spot);
  const share = smoothstep(0.002, 0.004, Math.hypot(x, y, z));
  return [share * x, share * y, share * z];
}

/**
 * Moves the resting mouth: the upper lip lies over the lower one. Within a sentence, the jaw never closes
 * completely. Without this, the lips wouldn't meet at an "m".
 */
export function getRestingMouthOffset(
  spot: FacePoint,
  { smile: share, joy }: { smile: number; joy: number },
): Vector {
  const joined: Moves = [
    ['smile', 1.6 * share],
    ['cheek', joy],
    ['under', joy],
  ];
  const [x, y, z] = getOffset(joined, spot);
  const by = getLipShareBetweenCorners(spot.x) * smoothstep(1.2, 1.4, spot.z);
  const up = 0.092 * by * spot.low * getMouthShare(spot.y, 0.2, 0.22);
  const down = 0.023 * by * (1 - spot.low) * getMouthShare(spot.y, 0.08, 0.2);
  return [x, y + up - down + (spot.z > 1.2 ? getCornerOffset(spot.x, spot.y) : 0), z - 0.3 * up];
}
