import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { clamp, mix, smoothstep } from './curves.ts';
import { getFaceShapeOffset } from './features.ts';
import type { PointValues, BaseModel, Vector, Points } from './human.ts';
import { MORPH_TARGETS } from './morphTargets.ts';
import { getLipCornerWeight, getMorphOffsetAtFacePoint, getRestingExpressionOffset } from './muscles.ts';
import type { PresenterAppearance } from './people.ts';

export { bellCurve, clamp, mix, smoothstep } from './curves.ts';

/**
 * How strongly each morph target of the base model is applied. A morph target is a stored change of shape,
 * such as a wider nose.
 */
export type MorphTargetWeights = Readonly<Record<string, number>>;
/**
 * Replaces `*` in the names of morph targets by both sides: `eye-*-closure` becomes two morph targets, one
 * for each eye.
 */
export const expandLeftRightWildcards = (weights: MorphTargetWeights): [string, number][] =>
  Object.entries(weights).flatMap(([name, weight]): [string, number][] => {
    if (!name.includes('*')) return [[name, weight]];
    const sides = name.startsWith('expression') ? ['left', 'right'] : ['l', 'r'];
    return sides.map((side) => [name.replace('*', side), weight]);
  });

/** The base model's first points form the skin. The points after them help to fit clothes and eyes. */
export const SKIN_POINT_COUNT = 13380;

/** Whether a point of the base model belongs to an ear. */
export const isPointOnEar = (x: number, y: number, z: number) =>
  Math.abs(x) > 0.68 && y > 6.6 && y < 7.6 && z < 0.75;

/**
 * Returns the full name of a morph target: its path in the base model's data. A name without a folder is a
 * facial expression, of which each ethnicity has its own version. Example: `mouth-open` becomes
 * `expression/units/asian/mouth-open`.
 */
export const getMorphTargetName = (ethnicity: string, name: string) =>
  name.includes('/') ? name : `expression/units/${ethnicity}/${name}`;
export const convertExpressionsToMorphTargets = (ethnicity: string, expressionWeights: MorphTargetWeights) =>
  expandLeftRightWildcards(
    Object.fromEntries(
      Object.entries(expressionWeights).map(([name, weight]) => [
        getMorphTargetName(ethnicity, name),
        weight,
      ]),
    ),
  );

/** The base model holds its arms away from the body. This angle lowers them, in radians. */
const ARM_ANGLE = 0.8;
/** Rotates the points of one arm about the shoulder, until the arm hangs down. */
function lowerArm(baseModel: BaseModel, body: Points, side: 'L' | 'R') {
  const armWeights = baseModel.getBoneWeights(`arm.${side}`);
  const [shoulderX, shoulderY] = baseModel.getJoint(`upperarm01.${side}`, body);
  for (let i = 0; i < baseModel.count; i++) {
    if (!armWeights[i]) continue;
    const [x, y, angle] = [
      body[3 * i] - shoulderX,
      body[3 * i + 1] - shoulderY,
      ARM_ANGLE * (side === 'L' ? -armWeights[i] : armWeights[i]),
    ];
    body[3 * i] = shoulderX + x * Math.cos(angle) - y * Math.sin(angle);
    body[3 * i + 1] = shoulderY + x * Math.sin(angle) + y * Math.cos(angle);
  }
}

/** Limits a value to `limit` with a smooth transition, which starts at `limit - softness`. */
const limitSoftly = (limit: number, softness: number, value: number) =>
  value < limit - softness ? value : limit - softness * Math.exp((limit - softness - value) / softness);

/**
 * Gives the shoulders a slope from the neck to the arms. Lowering the arms has made them round like balls.
 */
function squareShoulders(baseModel: BaseModel, body: Points) {
  const [LIFT, HIGH, SLOPE, WIDE, SOFT] = [0.4, 0.42, 0.38, 0.27, 0.3];
  const [shoulderX, shoulderY] = baseModel.getJoint('upperarm01.L', body);
  for (let i = 0; i < baseModel.count; i++) {
    const x = Math.abs(body[3 * i]);
    if (x < 0.5 || baseModel.points[3 * i + 1] > 6.3) continue;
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
/** Shrinks the body below the head by `shrinkShare`, and raises it by `raisedByDecimetres`. */
function shrinkBody(
  baseModel: BaseModel,
  body: Points,
  { shrinkShare, raisedByDecimetres }: NonNullable<PresenterAppearance['bodyCorrection']>,
) {
  const top = baseModel.getJoint('neck02', body);
  for (let i = 0; i < baseModel.count; i++) {
    const share = getBodyShare(baseModel.points[3 * i + 1], baseModel.points[3 * i + 2]);
    for (let k = 0; k < 3; k++)
      body[3 * i + k] +=
        share * (shrinkShare * (top[k] - body[3 * i + k]) + (k === 1 ? raisedByDecimetres : 0));
  }
}

/**
 * Returns the bone weights for points that move only with the head. `jawShare` is how much they move with the
 * jaw, from 0 to 1.
 */
export const createHeadBoneWeights = (pointCount: number, jawShare = 0): PointValues =>
  Float64Array.from({ length: 4 * pointCount }, (_, i) => [0, 0, 1 - jawShare, jawShare][i % 4]);

export interface Body {
  points: Points;
  joints: Record<'neck01' | 'neck02' | 'head' | 'jaw' | 'clavicle.L' | 'eye.L' | 'eye.R', Vector>;
  /** Four bone weights for each point: root, neck, head and jaw. */
  boneWeights: Float64Array;
  /** For each morph, how far it moves every point. */
  morphOffsets: Record<Morph, Points>;
  /** The jaw rotates about this point. */
  jawHinge: Vector;
  /** The hair is cropped at the sides, so the hairline is lower there. */
  hasCroppedHair: boolean;
}

export function buildBody(baseModel: BaseModel, appearance: PresenterAppearance): Body {
  const { ethnicity } = appearance;
  const baseModelPoints = baseModel.points;
  const points = baseModel.applyMorphTargets(
    baseModelPoints.slice(),
    expandLeftRightWildcards(appearance.shape),
  );
  baseModel.applyMorphTargets(
    points,
    convertExpressionsToMorphTargets(ethnicity, appearance.restingExpression),
  );
  for (let i = 0; i < SKIN_POINT_COUNT; i++)
    getFaceShapeOffset(
      appearance.faceShape ?? {},
      baseModelPoints[3 * i],
      baseModelPoints[3 * i + 1],
      baseModelPoints[3 * i + 2],
    ).forEach((offset, k) => (points[3 * i + k] += offset));
  lowerArm(baseModel, points, 'L');
  lowerArm(baseModel, points, 'R');
  squareShoulders(baseModel, points);
  if (appearance.bodyCorrection) shrinkBody(baseModel, points, appearance.bodyCorrection);

  // Hair that covers the ears needs flat ones: otherwise they would stick out of it.
  const [earX, earShare] = appearance.hair.isOverEars ? [0.58, 0.1] : [0.69, 0.75];
  for (let i = 0; i < SKIN_POINT_COUNT; i++) {
    const [x, height] = [points[3 * i], baseModelPoints[3 * i + 1]];
    // Make the ear lobes narrower towards the jaw.
    if (isPointOnEar(baseModelPoints[3 * i], height, baseModelPoints[3 * i + 2]))
      points[3 * i] =
        Math.sign(x) * mix(earX, Math.abs(x), earShare * mix(0.2, 1, smoothstep(6.84, 7.05, height)));
  }

  const joint = (name: string) => baseModel.getJoint(name, points);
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
  const jawShares = getJawShares(baseModel, points, hinge, ethnicity);
  for (let i = 0; i < SKIN_POINT_COUNT; i++)
    getRestingExpressionOffset(getFacePoint(baseModelPoints, jawShares, i), appearance).forEach(
      (offset, k) => (points[3 * i + k] += offset),
    );
  const [head, neck, neckLow] = ['head', 'neck', 'neckLow'].map((name) => baseModel.getBoneWeights(name));
  const boneWeights = new Float64Array(baseModel.count * 4);
  for (let i = 0; i < baseModel.count; i++) {
    const neckShare = neck[i] + 0.5 * neckLow[i];
    boneWeights.set(
      [Math.max(0, 1 - neckShare - head[i]), neckShare, head[i] * (1 - jawShares[i]), head[i] * jawShares[i]],
      4 * i,
    );
  }
  return {
    points,
    joints,
    jawHinge: hinge,
    boneWeights,
    hasCroppedHair: Boolean(appearance.hair.fadeHeight),
    morphOffsets: buildMorphs(baseModel, appearance, jawShares),
  };
}

/** Returns for each point how much it rotates with the jaw: 0 stays with the head, 1 moves like the chin. */
function getJawShares(baseModel: BaseModel, points: Points, hinge: Vector, ethnicity: string): PointValues {
  const openMouth = baseModel.applyMorphTargets(new Float64Array(points.length), [
    [getMorphTargetName(ethnicity, 'mouth-open'), 1],
  ]);
  const jawRotations = new Float64Array(baseModel.count);
  let strongestRotation = 0;
  for (let i = 0; i < baseModel.count; i++) {
    const [y, z] = [points[3 * i + 1] - hinge[1], points[3 * i + 2] - hinge[2]];
    jawRotations[i] = (openMouth[3 * i + 2] * y - openMouth[3 * i + 1] * z) / Math.max(0.12, y * y + z * z);
    if (i < SKIN_POINT_COUNT && baseModel.points[3 * i + 1] < 6.35 && baseModel.points[3 * i + 2] > 1.2)
      strongestRotation = Math.max(strongestRotation, jawRotations[i]);
  }
  // When the jaw opens, the corners of the mouth stay closed: there, both lips follow the jaw equally far.
  return jawRotations.map((turn, i) => {
    const commonMovement =
      i < SKIN_POINT_COUNT
        ? getLipCornerWeight(
            baseModel.points[3 * i],
            baseModel.points[3 * i + 1],
            baseModel.points[3 * i + 2],
          )
        : 0;
    return mix(clamp(turn / (0.9 * strongestRotation)), 0.42, commonMovement);
  });
}

const getFacePoint = (baseModelPoints: Points, jawShares: PointValues, i: number) => ({
  x: baseModelPoints[3 * i],
  y: baseModelPoints[3 * i + 1],
  z: baseModelPoints[3 * i + 2],
  // Points that follow the jaw by more than half belong to the lower lip, points below 0.4 to the upper one.
  // Near the corners of the mouth, both lips follow the jaw nearly equally, so the range between 0.4 and 0.5
  // is narrow.
  lowerLipShare: smoothstep(0.4, 0.5, jawShares[i]),
});

function buildMorphs(
  baseModel: BaseModel,
  { ethnicity, extraMuscles }: PresenterAppearance,
  jawShares: PointValues,
): Record<Morph, Points> {
  const baseModelPoints = baseModel.points;
  return Object.fromEntries(
    MORPHS.map((name): [Morph, Points] => {
      const sum = new Float64Array(baseModelPoints.length);
      baseModel.applyMorphTargets(sum, convertExpressionsToMorphTargets(ethnicity, MORPH_TARGETS[name]));
      for (let i = 0; i < SKIN_POINT_COUNT; i++)
        getMorphOffsetAtFacePoint(name, getFacePoint(baseModelPoints, jawShares, i), extraMuscles).forEach(
          (offset, k) => (sum[3 * i + k] += offset),
        );
      return [name, sum];
    }),
  ) as Record<Morph, Points>;
}
