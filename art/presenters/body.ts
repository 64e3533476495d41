import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { clamp, mix, smoothstep } from './curves.ts';
import { getFeatureOffset } from './features.ts';
import type { PointValues, HumanModel, Vector, Points } from './human.ts';
import { MORPH_TARGETS } from './morphTargets.ts';
import { getJoinedLipShare, getMuscleOffset, getRestingMouthOffset } from './muscles.ts';
import type { Person } from './people.ts';

export { bell, clamp, mix, smoothstep } from './curves.ts';

export type TargetWeights = Readonly<Record<string, number>>;
/** Replaces `*` in a target's name by both sides: `eye-*-closure` becomes two targets, one for each eye. */
export const expandSides = (targets: TargetWeights): [string, number][] =>
  Object.entries(targets).flatMap(([name, weight]): [string, number][] => {
    if (!name.includes('*')) return [[name, weight]];
    const sides = name.startsWith('expression') ? ['left', 'right'] : ['l', 'r'];
    return sides.map((side) => [name.replace('*', side), weight]);
  });

/** The free model's first points form the skin. The points after them help to fit clothes and eyes. */
export const SKIN_POINT_COUNT = 13380;

/** Whether a point of the free model belongs to an ear. */
export const isEar = (x: number, y: number, z: number) =>
  Math.abs(x) > 0.68 && y > 6.6 && y < 7.6 && z < 0.75;

/**
 * Returns a target's full name. A name without a folder is a facial expression, of which each race has its
 * own version.
 */
export const getUnitTarget = (race: string, name: string) =>
  name.includes('/') ? name : `expression/units/${race}/${name}`;
export const getUnitWeights = (race: string, units: TargetWeights) =>
  expandSides(
    Object.fromEntries(Object.entries(units).map(([name, weight]) => [getUnitTarget(race, name), weight])),
  );

/** The free model holds its arms away from the body. This angle lowers them, in radians. */
const ARM_ANGLE = 0.8;
/** Rotates the points of one arm about the shoulder, until the arm hangs down. */
function lowerArm(human: HumanModel, body: Points, side: 'L' | 'R') {
  const armShares = human.getBoneShares(`arm.${side}`);
  const [shoulderX, shoulderY] = human.getJoint(`upperarm01.${side}`, body);
  for (let i = 0; i < human.count; i++) {
    if (!armShares[i]) continue;
    const [x, y, angle] = [
      body[3 * i] - shoulderX,
      body[3 * i + 1] - shoulderY,
      ARM_ANGLE * (side === 'L' ? -armShares[i] : armShares[i]),
    ];
    body[3 * i] = shoulderX + x * Math.cos(angle) - y * Math.sin(angle);
    body[3 * i + 1] = shoulderY + x * Math.sin(angle) + y * Math.cos(angle);
  }
}

/** Limits a value to `most` with a smooth transition, which starts at `most - soft`. */
const limitSoftly = (most: number, soft: number, value: number) =>
  value < most - soft ? value : most - soft * Math.exp((most - soft - value) / soft);

/**
 * Reshapes the shoulders so that they slope from the neck to the arms. After the arms have been lowered, they
 * would be round like balls.
 */
function squareShoulders(human: HumanModel, body: Points) {
  const [LIFT, HIGH, SLOPE, WIDE, SOFT] = [0.4, 0.42, 0.38, 0.27, 0.3];
  const [shoulderX, shoulderY] = human.getJoint('upperarm01.L', body);
  for (let i = 0; i < human.count; i++) {
    const x = Math.abs(body[3 * i]);
    if (x < 0.5 || human.points[3 * i + 1] > 6.3) continue;
    const height = body[3 * i + 1] + LIFT * smoothstep(0.5, shoulderX, x);
    const limitedX = limitSoftly(shoulderX + WIDE, SOFT, x);
    body[3 * i] = Math.sign(body[3 * i]) * limitedX;
    body[3 * i + 1] = limitSoftly(
      shoulderY + HIGH - SLOPE * (limitedX - shoulderX),
      1e-3 + SOFT * smoothstep(0.5, 1, x),
      height,
    );
  }
}

/** 0 on the head, 1 on the body, with a smooth transition at the neck. */
const getBodyShare = (y: number, z: number) => smoothstep(6.5, 5.65, y + 0.55 * (z - 0.3));
/** Shrinks the body below the head by the share `small`, and raises it by `near`. */
function shrinkBody(human: HumanModel, body: Points, { small, near }: NonNullable<Person['build']>) {
  const top = human.getJoint('neck02', body);
  for (let i = 0; i < human.count; i++) {
    const share = getBodyShare(human.points[3 * i + 1], human.points[3 * i + 2]);
    for (let k = 0; k < 3; k++)
      body[3 * i + k] += share * (small * (top[k] - body[3 * i + k]) + (k === 1 ? near : 0));
  }
}

/** Bone weights for points that move only with the head. `ofJaw` is the share that moves with the jaw. */
export const createHeadWeights = (count: number, ofJaw = 0): PointValues =>
  Float64Array.from({ length: 4 * count }, (_, i) => [0, 0, 1 - ofJaw, ofJaw][i % 4]);

export interface Body {
  points: Points;
  joints: Record<'neck01' | 'neck02' | 'head' | 'jaw' | 'clavicle.L' | 'eye.L' | 'eye.R', Vector>;
  /** Four bone weights for each point: root, neck, head and jaw. */
  shares: Float64Array;
  /** For each morph, how far it moves every point. */
  moves: Record<Morph, Points>;
  /** The jaw rotates about this point. */
  jawHinge: Vector;
  /** The hair is cropped at the sides. */
  isCropped: boolean;
}

export function buildBody(human: HumanModel, person: Person): Body {
  const { race } = person;
  const base = human.points;
  const points = human.addTargets(base.slice(), expandSides(person.shape));
  human.addTargets(points, getUnitWeights(race, person.rest));
  for (let i = 0; i < SKIN_POINT_COUNT; i++)
    getFeatureOffset(person.features ?? {}, base[3 * i], base[3 * i + 1], base[3 * i + 2]).forEach(
      (by, k) => (points[3 * i + k] += by),
    );
  lowerArm(human, points, 'L');
  lowerArm(human, points, 'R');
  squareShoulders(human, points);
  if (person.build) shrinkBody(human, points, person.build);

  // Hair that covers the ears needs flat ones: otherwise they would stick out of it.
  const [earX, earShare] = person.hair.isOverEars ? [0.58, 0.1] : [0.69, 0.75];
  for (let i = 0; i < SKIN_POINT_COUNT; i++) {
    const [x, height] = [points[3 * i], base[3 * i + 1]];
    // Make the ear lobes narrower towards the jaw.
    if (isEar(base[3 * i], height, base[3 * i + 2]))
      points[3 * i] =
        Math.sign(x) * mix(earX, Math.abs(x), earShare * mix(0.2, 1, smoothstep(6.84, 7.05, height)));
  }

  const joint = (name: string) => human.getJoint(name, points);
  const joints = {
    neck01: joint('neck01'),
    neck02: joint('neck02'),
    head: joint('head'),
    jaw: joint('jaw'),
    'clavicle.L': joint('clavicle.L'),
    'eye.L': joint('eye.L'),
    'eye.R': joint('eye.R'),
  };

  const hinge: Vector = [0, joints.jaw[1] + 0.02, joints.jaw[2] - 1.35];
  const jaw = getJawShares(human, points, hinge, race);
  for (let i = 0; i < SKIN_POINT_COUNT; i++)
    getRestingMouthOffset(getFacePoint(base, jaw, i), person).forEach((by, k) => (points[3 * i + k] += by));
  const [head, neck, neckLow] = ['head', 'neck', 'neckLow'].map((name) => human.getBoneShares(name));
  const shares = new Float64Array(human.count * 4);
  for (let i = 0; i < human.count; i++) {
    const ofNeck = neck[i] + 0.5 * neckLow[i];
    shares.set([Math.max(0, 1 - ofNeck - head[i]), ofNeck, head[i] * (1 - jaw[i]), head[i] * jaw[i]], 4 * i);
  }
  return {
    points,
    joints,
    jawHinge: hinge,
    shares,
    isCropped: Boolean(person.hair.fade),
    moves: buildMorphs(human, person, jaw),
  };
}

/** Returns for each point how much it rotates with the jaw: 0 stays with the head, 1 moves like the chin. */
function getJawShares(human: HumanModel, points: Points, hinge: Vector, race: string): PointValues {
  const openMouth = human.addTargets(new Float64Array(points.length), [
    [getUnitTarget(race, 'mouth-open'), 1],
  ]);
  const turns = new Float64Array(human.count);
  let most = 0;
  for (let i = 0; i < human.count; i++) {
    const [y, z] = [points[3 * i + 1] - hinge[1], points[3 * i + 2] - hinge[2]];
    turns[i] = (openMouth[3 * i + 2] * y - openMouth[3 * i + 1] * z) / Math.max(0.12, y * y + z * z);
    if (i < SKIN_POINT_COUNT && human.points[3 * i + 1] < 6.35 && human.points[3 * i + 2] > 1.2)
      most = Math.max(most, turns[i]);
  }
  // The corners of the mouth stay closed when the jaw opens: there, both lips move by the same share.
  return turns.map((turn, i) => {
    const fast =
      i < SKIN_POINT_COUNT
        ? getJoinedLipShare(human.points[3 * i], human.points[3 * i + 1], human.points[3 * i + 2])
        : 0;
    return mix(clamp(turn / (0.9 * most)), 0.42, fast);
  });
}

const getFacePoint = (base: Points, jaw: PointValues, i: number) => ({
  x: base[3 * i],
  y: base[3 * i + 1],
  z: base[3 * i + 2],
  // Near the corners, the upper lip moves nearly as much as the lower one. So the limit between them is at
  // 0.4 to 0.5.
  low: smoothstep(0.4, 0.5, jaw[i]),
});

function buildMorphs(human: HumanModel, { race, accent }: Person, jaw: PointValues): Record<Morph, Points> {
  const base = human.points;
  return Object.fromEntries(
    MORPHS.map((name): [Morph, Points] => {
      const sum = new Float64Array(base.length);
      human.addTargets(sum, getUnitWeights(race, MORPH_TARGETS[name]));
      for (let i = 0; i < SKIN_POINT_COUNT; i++)
        getMuscleOffset(name, getFacePoint(base, jaw, i), accent).forEach((by, k) => (sum[3 * i + k] += by));
      return [name, sum];
    }),
  ) as Record<Morph, Points>;
}
