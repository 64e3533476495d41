import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { bellCurve, clamp, smoothstep } from './curves.ts';
import { getLowerEyelidDrop, getSmilingEyelidOffset } from './features.ts';
import type { Vector } from './human.ts';
import { getLookParts } from './looks.ts';

/** The left corner of the closed mouth on the base model, where every person's mouth is at the same place. */
const MOUTH_CORNER = { x: 0.262, y: 6.612 };

/** Returns how much a point has the lips' colour, from 0 to 1. */
export function getLipColourStrength(x: number, y: number): number {
  const cornerShare = clamp(Math.abs(x) / 0.272);
  // The upper lip's edge dips in its middle.
  const upperLipHeight = 0.09 * (1 - cornerShare ** 2) ** 0.8 - 0.012 * bellCurve(x, 0.035);
  const lowerLipHeight = 0.122 * (1 - cornerShare ** 2.2) ** 0.85;
  const [distanceAbove, distanceBelow] = [
    y - MOUTH_CORNER.y - upperLipHeight,
    MOUTH_CORNER.y - lowerLipHeight - y,
  ];
  return (
    smoothstep(0.017, -0.016, Math.max(distanceAbove, distanceBelow)) * smoothstep(0.282, 0.235, Math.abs(x))
  );
}

/** A point of the face, by its position on the base model. */
interface FacePoint {
  /**
   * Positive on the left side of the face. A function for a pair of muscles describes the left one. For the
   * right one, x is mirrored.
   */
  x: number;
  y: number;
  z: number;
  /** 1 on the lower lip, 0 on the upper one. */
  lowerLipShare: number;
}
type Muscle = (point: FacePoint) => Vector;

/** 0 in the middle of the mouth, 1 at its corner, then falling towards the cheek. */
const getMouthWidthWeight = (x: number, power: number, reach = 0.2) =>
  x <= 0 ? 0 : x < MOUTH_CORNER.x ? (x / MOUTH_CORNER.x) ** power : bellCurve(x - MOUTH_CORNER.x, reach);
/** 1 at the height of the mouth, falling to 0 towards nose and chin. */
const getMouthHeightWeight = (y: number, above: number, below: number) =>
  bellCurve(y - MOUTH_CORNER.y, y > MOUTH_CORNER.y ? above : below);
/** 1 in the middle of the lips, 0 at the corners, where both lips are joined. */
const getLipMiddleWeight = (x: number, power = 2) => 1 - clamp(Math.abs(x) / MOUTH_CORNER.x) ** power;
/**
 * 1 at the corners of the mouth, where both lips are joined and move together. 0 in the middle of the lips.
 */
export const getLipCornerWeight = (x: number, y: number, z: number) =>
  (1 - getLipMiddleWeight(x)) *
  bellCurve(Math.max(0, Math.abs(x) - MOUTH_CORNER.x), 0.1) *
  getMouthHeightWeight(y, 0.09, 0.09) *
  smoothstep(1.1, 1.3, z);
/**
 * When skin moves outwards by 1, it also moves towards the back of the head by 0.62, because it follows the
 * curve of the teeth.
 */
const BACKWARD_SHIFT_PER_OUTWARD_SHIFT = -0.62;

const smile: Muscle = ({ x, y, z }) => {
  const face = smoothstep(0.75, 1.15, z);
  const outwardShift = 0.08 * getMouthWidthWeight(x, 1.15, 0.17) * getMouthHeightWeight(y, 0.17, 0.16) * face;
  const up = 0.08 * getMouthWidthWeight(x, 2, 0.17) * getMouthHeightWeight(y, 0.2, 0.15) * face;
  // Stretched lips are thinner and lie on the teeth.
  const thinning =
    smoothstep(-0.12, 0.12, x) *
    bellCurve(Math.max(0, x - 0.1), 0.16) *
    getMouthHeightWeight(y, 0.1, 0.12) *
    face;
  const cheek = bellCurve(x - 0.42, 0.15) * bellCurve(y - 6.88, 0.15) * face;
  // The fold from the side of the nose down to the corner of the mouth.
  const fold =
    bellCurve(x - 0.2 - 0.55 * (6.9 - y), 0.035) *
    smoothstep(6.58, 6.68, y) *
    smoothstep(6.95, 6.85, y) *
    face;
  return [
    outwardShift + 0.004 * cheek,
    up + 0.035 * cheek - 0.25 * (y - MOUTH_CORNER.y) * thinning,
    BACKWARD_SHIFT_PER_OUTWARD_SHIFT * outwardShift + 0.028 * cheek - 0.007 * fold - 0.015 * thinning,
  ];
};
/** Raises a part of a brow, and the skin from the eyelid's fold up to the forehead. In decimetres. */
const createBrowMuscle =
  (centreX: number, width: number): Muscle =>
  ({ x, y, z }) => [
    0,
    Math.max(0, bellCurve(x - centreX, width) - 0.02) *
      smoothstep(7.35, 7.45, y) *
      smoothstep(7.8, 7.5, y) *
      smoothstep(0.8, 1.1, z),
    0,
  ];
/**
 * The face's muscles. Each function returns how far the muscle moves the skin at a point. A weight of 1 is an
 * ordinary movement.
 */
const MUSCLES = {
  smile,
  frown: ({ x, y, z }) => {
    const face = smoothstep(0.75, 1.15, z);
    const down =
      0.05 * getMouthWidthWeight(Math.abs(x), 2, 0.12) * getMouthHeightWeight(y, 0.12, 0.16) * face;
    const lift = 0.016 * bellCurve(x, 0.16) * getMouthHeightWeight(y, 0.06, 0.2) * face;
    // Frowning pulls the corners of the mouth down without stretching the lips. Make the lips thinner, or
    // they would look swollen.
    const thinner =
      0.25 * (y - MOUTH_CORNER.y) * bellCurve(x, 0.2) * getMouthHeightWeight(y, 0.1, 0.12) * face;
    return [0, lift - down - thinner, 0.4 * lift];
  },
  wide: ({ x, y, z }) => {
    const outwardShift =
      0.11 *
      getMouthWidthWeight(Math.abs(x), 1, 0.16) *
      getMouthHeightWeight(y, 0.14, 0.16) *
      smoothstep(0.75, 1.15, z);
    return [Math.sign(x) * outwardShift, 0, BACKWARD_SHIFT_PER_OUTWARD_SHIFT * outwardShift];
  },
  pucker: ({ x, y, z, lowerLipShare }) => {
    const inwards =
      0.125 *
      getMouthWidthWeight(Math.abs(x), 1, 0.14) *
      getMouthHeightWeight(y, 0.14, 0.15) *
      smoothstep(0.9, 1.2, z);
    const forward = 0.13 * bellCurve(x, 0.2) * getMouthHeightWeight(y, 0.1, 0.11) * smoothstep(1.2, 1.45, z);
    // Pursed lips form a round opening. A smile pulls the mouth's corners up and would make that opening
    // wedge-shaped: lower the corners again.
    const down =
      0.085 *
      getMouthWidthWeight(Math.abs(x), 2, 0.1) *
      getMouthHeightWeight(y, 0.1, 0.12) *
      smoothstep(0.9, 1.2, z);
    const thinner = 0.2 * (y - MOUTH_CORNER.y) * bellCurve(x, 0.2) * getMouthHeightWeight(y, 0.1, 0.12);
    // Make the opening round and narrower than the lips.
    const opening =
      0.2 *
      lowerLipShare *
      getLipMiddleWeight(x, 1.3) *
      getMouthHeightWeight(y, 0.2, 0.16) *
      smoothstep(1.2, 1.4, z);
    return [
      -Math.sign(x) * inwards,
      -thinner - opening - down,
      forward - BACKWARD_SHIFT_PER_OUTWARD_SHIFT * inwards * 0.6,
    ];
  },
  raisedUpperLip: ({ x, y, z, lowerLipShare }) => {
    // Raise the inner side of the upper lip further than its outer side. Otherwise the inner side would hang
    // out below.
    const inner = smoothstep(0.02, 0.045, 1.553 - 1.9 * x * x - z);
    const up =
      (0.1 + 0.03 * inner) *
      getLipMiddleWeight(x) *
      (1 - lowerLipShare) *
      getMouthHeightWeight(y, 0.12, 0.2) *
      smoothstep(1.2, 1.4, z);
    return [0, up, -0.2 * up];
  },
  loweredLowerLip: ({ x, y, z, lowerLipShare }) => {
    const down =
      0.15 *
      getLipMiddleWeight(x, 3) *
      lowerLipShare *
      getMouthHeightWeight(y, 0.2, 0.16) *
      smoothstep(1.2, 1.4, z);
    return [0, -down, -0.2 * down];
  },
  /** Raises the cheeks towards the eyes. They push up the lower eyelids. */
  cheek: ({ x, y, z }) => {
    const strength = bellCurve(x - 0.4, 0.17) * bellCurve(y - 6.96, 0.15) * smoothstep(0.75, 1.15, z);
    return [0, 0.035 * strength, 0.04 * strength];
  },
  raisedLowerEyelid: ({ x, y, z }) => getSmilingEyelidOffset(x, y, z),
  innerBrow: createBrowMuscle(0.17, 0.13),
  middleBrow: createBrowMuscle(0.36, 0.11),
  outerBrow: createBrowMuscle(0.54, 0.12),
  // Moves a closed eyelid forward, so that it lies on the eyeball and not in it.
  eyelidForward: ({ x, y, z }) => [
    0,
    0,
    0.03 * bellCurve(x - 0.33, 0.12) * bellCurve(y - 7.34, 0.06) * smoothstep(1.1, 1.3, z),
  ],
  /** Straightens the arch of the lower eyelid, so that closed eyelids meet in a line. */
  flatLowerEyelid: ({ x, y, z }) => [0, x > 0 ? getLowerEyelidDrop(x, y, z) : 0, 0],
} as const satisfies Record<string, Muscle>;

/** Closes small holes at the corners of the mouth. The holes appear because `subdivide` rounds the lips. */
const getCornerOffset = (x: number, y: number) =>
  0.006 *
  (1 - 2 * smoothstep(MOUTH_CORNER.y - 0.009, MOUTH_CORNER.y + 0.007, y)) *
  bellCurve(y - MOUTH_CORNER.y, 0.035) *
  smoothstep(0.14, 0.2, Math.abs(x)) *
  smoothstep(0.275, 0.255, Math.abs(x));

type Side = 'L' | 'R';
type MuscleWeights = readonly (readonly [unit: keyof typeof MUSCLES, weight: number, side?: Side])[];

const EYE_WIDE: MuscleWeights = [
  ['smile', -0.5],
  ['wide', -0.08],
];
const LOOK_MUSCLES = {
  raisedLowerEyelid: ['raisedLowerEyelid'],
  innerBrow: ['innerBrow'],
  middleBrow: ['middleBrow'],
  outerBrow: ['outerBrow'],
  innerLeftBrow: ['innerBrow', 'L'],
  middleLeftBrow: ['middleBrow', 'L'],
  outerLeftBrow: ['outerBrow', 'L'],
} as const;
const getLookMuscles = (name: Morph): MuscleWeights =>
  getLookParts(name).flatMap(({ part, weight, side }) => {
    if (part === 'closedEyelid' || part === 'wideOpenEyelid') return [];
    const [muscle, muscleSide = side] = LOOK_MUSCLES[part];
    return [[muscle, weight, muscleSide] as const];
  });

/**
 * The presenters' page animates a face with morphs. These are the muscles that each morph moves, with their
 * weights. `morphTargets.ts` lists what else a morph uses.
 */
const MORPH_MUSCLES: Readonly<Partial<Record<Morph, MuscleWeights>>> = {
  // An ordinary smile uses `smile_L` and `smile_R` equally. Each of them lowers the other side's corner, so
  // both corners rise only a little. A crooked smile uses more of `smile_L`, which raises the left corner
  // strongly.
  smile_L: [
    ['smile', 5.5, 'L'],
    ['smile', -2.8, 'R'],
    ['raisedUpperLip', 0.5],
    ['loweredLowerLip', 0.75],
    ['cheek', 0.35],
  ],
  smile_R: [
    ['smile', -3.7, 'L'],
    ['smile', 4.6, 'R'],
    ['raisedUpperLip', 0.5],
    ['loweredLowerLip', 0.75],
    ['cheek', 0.35],
  ],
  squint_L: [
    ['cheek', 1, 'L'],
    ['flatLowerEyelid', 0.5, 'L'],
  ],
  squint_R: [
    ['cheek', 1, 'R'],
    ['flatLowerEyelid', 0.5, 'R'],
  ],
  blink_L: [
    ['eyelidForward', 1, 'L'],
    ['flatLowerEyelid', 1, 'L'],
  ],
  blink_R: [
    ['eyelidForward', 1, 'R'],
    ['flatLowerEyelid', 1, 'R'],
  ],
  // Raising the brows also adds a smile that shows the teeth. In a surprised face, `eyeWide` removes this
  // smile again.
  browUp: [
    ['smile', 0.7],
    ['raisedUpperLip', 0.5],
    ['loweredLowerLip', 0.35],
  ],
  browDown: [['smile', -0.6]],
  eyeWide_L: EYE_WIDE,
  eyeWide_R: EYE_WIDE,
  browInnerUp: [
    ['loweredLowerLip', -0.1],
    ['smile', -0.3],
    ['cheek', -0.5],
  ],
  // The page reduces this morph by more than half while the presenter speaks.
  frown: [
    ['smile', -0.75],
    ['wide', 1.1],
    ['cheek', -0.5],
    ['frown', 0.5],
    ['loweredLowerLip', 0.85],
  ],
  // Stretched lips open less and show the upper teeth.
  wide: [
    ['wide', 1.7],
    ['loweredLowerLip', 0.35],
    ['raisedUpperLip', 0.5],
  ],
  // The lips follow the speech with a delay: in a short word they reach only a third of this morph, in a long
  // "u" two thirds. They must look right in both cases.
  pucker: [
    ['pucker', 1],
    ['smile', -1.7],
  ],
  upperLipUp: [
    ['smile', -0.3],
    ['wide', -0.6],
    ['raisedUpperLip', 0.75],
  ],
  lowerLipDown: [
    ['loweredLowerLip', 1.8],
    ['raisedUpperLip', 0.6],
    ['smile', 0.3],
  ],
};

const TWO_SIDED_MUSCLES = new Set([
  'smile',
  'cheek',
  'eyelidForward',
  'flatLowerEyelid',
  'raisedLowerEyelid',
  'innerBrow',
  'middleBrow',
  'outerBrow',
]);

/** Further muscles that some of the page's morphs move only on this person's face, with their weights. */
export type ExtraMuscles = Readonly<
  Partial<Record<Morph, Readonly<Partial<Record<keyof typeof MUSCLES, number>>>>>
>;

function getOffset(muscleWeights: MuscleWeights, point: FacePoint): Vector {
  const sum = [0, 0, 0];
  for (const [muscle, weight, side] of muscleWeights) {
    const getOneMuscleOffset = MUSCLES[muscle];
    const hasTwoSides = TWO_SIDED_MUSCLES.has(muscle);
    for (const sideSign of hasTwoSides ? [1, -1] : [1]) {
      if (side && (side === 'L') !== sideSign > 0) continue;
      const [x, y, z] = getOneMuscleOffset({ ...point, x: sideSign * point.x });
      sum[0] += weight * sideSign * x;
      sum[1] += weight * y;
      sum[2] += weight * z;
    }
  }
  return [sum[0], sum[1], sum[2]];
}

const ALL_MORPH_MUSCLES = Object.fromEntries(
  MORPHS.map((name): [Morph, MuscleWeights] => [
    name,
    [...(MORPH_MUSCLES[name] ?? []), ...getLookMuscles(name)],
  ]),
) as Record<Morph, MuscleWeights>;
/**
 * Returns how far a morph moves a point. Invisibly small movements are left out, because they would only
 * enlarge the file.
 */
export function getMorphOffsetAtFacePoint(
  morph: Morph,
  point: FacePoint,
  extraMuscles: ExtraMuscles = {},
): Vector {
  const extraWeights = Object.entries(extraMuscles[morph] ?? {}) as [keyof typeof MUSCLES, number][];
  const [x, y, z] = getOffset([...ALL_MORPH_MUSCLES[morph], ...extraWeights], point);
  const share = smoothstep(0.002, 0.004, Math.hypot(x, y, z));
  return [share * x, share * y, share * z];
}

/**
 * Returns how far a point of the resting mouth is moved, so that the upper lip overlaps the lower one. While
 * somebody speaks, the jaw never closes completely. Without the overlap, the lips wouldn't meet at an "m".
 */
export function getRestingExpressionOffset(
  point: FacePoint,
  { mouthSmile, eyeSmile }: { mouthSmile: number; eyeSmile: number },
): Vector {
  const restingMuscles: MuscleWeights = [
    ['smile', 1.6 * mouthSmile],
    ['cheek', eyeSmile],
    ['raisedLowerEyelid', eyeSmile],
  ];
  const [x, y, z] = getOffset(restingMuscles, point);
  const lipMiddleShare = getLipMiddleWeight(point.x) * smoothstep(1.2, 1.4, point.z);
  const up = 0.092 * lipMiddleShare * point.lowerLipShare * getMouthHeightWeight(point.y, 0.2, 0.22);
  const down = 0.023 * lipMiddleShare * (1 - point.lowerLipShare) * getMouthHeightWeight(point.y, 0.08, 0.2);
  return [x, y + up - down + (point.z > 1.2 ? getCornerOffset(point.x, point.y) : 0), z - 0.3 * up];
}
