import { type Body, createHeadBoneWeights, mix, smoothstep } from './body.ts';
import { getAttachedMeshPoints, type BaseModel, type Vector, type Points } from './human.ts';
import { getFrontAndTopTriangles, createSurface, toTriangles } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import { convertSrgbToLinear } from './paint.ts';
import type { PresenterAppearance } from './people.ts';
import { createUpperTeeth } from './teeth.ts';

/**
 * The tongue comes from the base model and fits a head of this size (x, y, z). It is scaled to the person's
 * head.
 */
const TONGUE_HEAD_SIZES = [1.398, 2.2048, 1.8461] as const;

const getFittingScale = (body: Points): Vector => [
  Math.abs(body[3 * 5399] - body[3 * 11998]) / TONGUE_HEAD_SIZES[0],
  Math.abs(body[3 * 791 + 1] - body[3 * 881 + 1]) / TONGUE_HEAD_SIZES[1],
  Math.abs(body[3 * 962 + 2] - body[3 * 5320 + 2]) / TONGUE_HEAD_SIZES[2],
];

const createAttachedSurface = (baseModel: BaseModel, { points: body }: Body, name: string) => {
  const attachedMesh = baseModel.getMeshAttachedToBody(name);
  return createSurface(
    getAttachedMeshPoints(attachedMesh, body, getFittingScale(body)),
    toTriangles(attachedMesh.quads),
  );
};

/** The index of the point in the middle of the upper lip's edge. */
const UPPER_LIP_POINT = 474;

/**
 * Adds teeth and tongue. Lower teeth are left out: on the presenters' page, the mouth opens so little that
 * only dots of them would be visible.
 */
export async function addMouth(
  presenterModel: PresenterModel,
  baseModel: BaseModel,
  body: Body,
  { teeth: { heightHiddenByLip, jawShare } }: PresenterAppearance,
) {
  const [, lipEdge, lipFront] = body.points.subarray(3 * UPPER_LIP_POINT, 3 * UPPER_LIP_POINT + 3);
  const teeth = createUpperTeeth(lipEdge + 0.006 + heightHiddenByLip, lipFront - 0.084);
  presenterModel.addMesh('teeth', {
    ...teeth,
    triangles: getFrontAndTopTriangles(teeth),
    boneWeights: createHeadBoneWeights(teeth.points.length / 3, jawShare),
    hasBakedLight: true,
    materials: [await presenterModel.addPlainMaterial('teeth', [0.38, 0.288, 0.22])],
  });
  const { points, ...tongue } = createAttachedSurface(baseModel, body, 'tongue01');
  const tip = findTip(points);
  presenterModel.addMesh('tongue', {
    ...tongue,
    // Make the tongue thicker than it really is, so that it fills the opening below the teeth.
    points: points.map((value, i) => [value, lipEdge - 0.06 + 1.9 * (value - tip[1]), value - 0.1][i % 3]),
    triangles: getFrontAndTopTriangles({ points, ...tongue }),
    boneWeights: createHeadBoneWeights(points.length / 3, 1),
    receivedLight: Float64Array.from({ length: points.length / 3 }, (_, i) =>
      mix(0.06, 0.4, smoothstep(tip[2] - 0.3, tip[2], points[3 * i + 2])),
    ),
    hasBakedLight: true,
    materials: [await presenterModel.addPlainMaterial('tongue', convertSrgbToLinear([120, 58, 56]))],
  });
}

/** Returns the point that is farthest to the front. */
function findTip(points: Points): Vector {
  let tip = 0;
  for (let i = 0; i < points.length; i += 3) if (points[i + 2] > points[tip + 2]) tip = i;
  return [points[tip], points[tip + 1], points[tip + 2]];
}
