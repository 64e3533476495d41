import { type Body, createHeadBoneWeights, isPointOnEar, mix, smoothstep } from './body.ts';
import type { Quad, PointValues, BaseModel, Points } from './human.ts';
import { computeNormals, type Surface, createSurface, type Triangle, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import { createNormalMap, convertSrgbToLinear, noise } from './paint.ts';
import type { PresenterAppearance } from './people.ts';
import { isChestQuad, convertToSkinTexturePoint, paintSkin } from './skinTexture.ts';
import { getHeightAboveHairline } from './hairStyles.ts';
import { subdivide } from './subdivide.ts';
import type { GetHeightAboveNeckline } from './garment.ts';

/** The number of corners of the disc behind each eye. */
const SOCKET_CORNERS = 24;

/** Creates the skin of head, neck and chest. What clothes cover is left out. */
export function buildSkin(
  baseModel: BaseModel,
  { points: body, boneWeights: bodyWeights }: Body,
  getHeightAboveNeckline: GetHeightAboveNeckline,
) {
  const getBareDistance = (positions: Points, boneWeights: ArrayLike<number>, i: number) =>
    getHeightAboveNeckline(positions[3 * i], positions[3 * i + 1], positions[3 * i + 2]) +
    9 * smoothstep(0.02, 0.3, boneWeights[4 * i + 2] + boneWeights[4 * i + 3]);
  const subdividedMesh = subdivide(
    baseModel
      .getQuads('body')
      .filter(({ corners }) => corners.some((i) => getBareDistance(body, bodyWeights, i) > -0.35))
      .map((quad) => ({ ...quad, kind: getQuadKind(quad) })),
  );
  const points = subdividedMesh.interpolate(body);
  const boneWeights = subdividedMesh.interpolate(bodyWeights, 4);
  const triangles = toTriangles(subdividedMesh.quads);
  const normals = computeNormals(points, triangles);
  for (let i = 0; i < points.length; i += 3) {
    // Move the skin near the neckline a little inwards, so that it stays under the clothes.
    const sinkDistance = 0.09 * smoothstep(0, -0.12, getBareDistance(points, boneWeights, i / 3));
    for (let k = 0; k < 3; k++) points[i + k] -= sinkDistance * normals[i + k];
  }
  return {
    subdividedMesh,
    points,
    normals,
    triangles,
    boneWeights,
    baseModelPoints: subdividedMesh.interpolate(baseModel.points),
  };
}
export type SkinMesh = ReturnType<typeof buildSkin>;

/**
 * Tells by the texture coordinates whether a quad of the base model belongs to the inside of the mouth, to an
 * eye socket or to the skin.
 */
function getQuadKind({ uv }: Quad): 'skin' | 'mouth' | 'socket' {
  const isWithin = (left: number, right: number, top: number, bottom: number) =>
    uv.every(([u, v]) => u * 512 > left && u * 512 < right && (1 - v) * 512 > top && (1 - v) * 512 < bottom);
  if (isWithin(385, 476, 440, 513)) return 'mouth';
  return isWithin(-1, 80, 185, 235) ? 'socket' : 'skin';
}

/** How much light reaches each point of the skin, from 0 to 1. */
export interface LightOnSkin {
  /** As if the person had no hair. */
  withoutHairShadow: PointValues;
  /** With the shadows that the hair throws on the skin. */
  withHairShadow: PointValues;
}

export async function addSkin(
  presenterModel: PresenterModel,
  baseModel: BaseModel,
  body: Body,
  appearance: PresenterAppearance,
  skinMesh: SkinMesh,
  light: LightOnSkin,
) {
  const { subdividedMesh, baseModelPoints } = skinMesh;
  const texture = paintSkin(await baseModel.loadPhoto(appearance.skin.photo), appearance, {
    quads: subdividedMesh.quads.filter(({ kind }) => kind === 'skin'),
    baseModelPoints,
    receivedLight: light.withoutHairShadow.map((value, i) =>
      mix(value, light.withHairShadow[i], appearance.hair.faceShadow ?? 0.6),
    ),
    heightsAboveHairline: light.withoutHairShadow.map((_, i) =>
      appearance.hair.isOverEars &&
      isPointOnEar(baseModelPoints[3 * i], baseModelPoints[3 * i + 1], baseModelPoints[3 * i + 2])
        ? 1
        : getHeightAboveHairline(body, [
            skinMesh.points[3 * i],
            skinMesh.points[3 * i + 1],
            skinMesh.points[3 * i + 2],
          ]),
    ),
  });
  const pores = createNormalMap(128, (x, y) => 0.9 * noise(x / 2, y / 2, 64) + 0.7 * noise(x / 4, y / 4, 32));
  const morphOffsets = Object.fromEntries(
    Object.entries(body.morphOffsets).map(([name, offsets]) => [name, subdividedMesh.interpolate(offsets)]),
  ) as Body['morphOffsets'];
  // Smooth hair covers the sides of the head. Leave them out: the camera sees them edge-on, where they would
  // be visible as light dots.
  const isHidden = (i: number) =>
    appearance.hair.style === 'bob' &&
    Math.abs(baseModelPoints[3 * i]) > 0.62 &&
    baseModelPoints[3 * i + 1] > 6.6 &&
    baseModelPoints[3 * i + 2] < 0.85;
  // Leave out the back of the head: the head never turns far enough to show it.
  const visibleQuads = subdividedMesh.quads.filter(({ corners }) =>
    corners.some((i) => skinMesh.normals[3 * i + 2] > -0.35 && !isHidden(i)),
  );
  const look = {
    texture: await presenterModel.addTexture(texture, 0.9),
    bumps: { texture: await presenterModel.addTexture(pores, 0.8), repeat: 14, strength: 0.25 },
  };
  const trianglesForNormals = skinMesh.triangles;
  // The neck's part of the texture is stretched. Pores would look like stripes there.
  const poreless = { ...look, bumps: { ...look.bumps, strength: 0 } };
  for (const [name, isOnChest] of [
    ['skin', false],
    ['neck', true],
  ] as const) {
    const quads = visibleQuads.filter((quad) => quad.kind === 'skin' && isChestQuad(quad) === isOnChest);
    presenterModel.addMesh(name, {
      ...skinMesh,
      triangles: toTriangles(quads),
      uvs: getUvs(quads, (uv) => convertToSkinTexturePoint(uv, isOnChest)),
      morphOffsets,
      trianglesForNormals,
      materials: [presenterModel.addMaterial('skin', isOnChest ? poreless : look)],
    });
  }

  const lips = convertSrgbToLinear(appearance.skin.lips.map((value) => 0.33 * value));
  presenterModel.addMesh('lip_inner', {
    ...buildSocketBacks(skinMesh),
    hasBakedLight: true,
    materials: [await presenterModel.addPlainMaterial('lip_inner', lips)],
  });
  presenterModel.addMesh('mouth_cavity', {
    ...buildMouthWall(skinMesh),
    hasBakedLight: true,
    materials: [await presenterModel.addPlainMaterial('mouth_cavity', [0.005, 0.002, 0.002])],
  });
}

/**
 * Creates a flat disc behind each eye, which shows between eyelid and eyeball. The real sockets would be seen
 * edge-on and visible as dots on the skin.
 */
function buildSocketBacks({
  subdividedMesh,
  points: skin,
}: SkinMesh): Surface & { boneWeights: PointValues } {
  const sockets = subdividedMesh.quads
    .filter(({ kind }) => kind === 'socket')
    .flatMap(({ corners }) => corners);
  const points: number[] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    const socketPoints = sockets.filter((i) => side * skin[3 * i] > 0);
    const [[left, right], [low, high], [back]] = [0, 1, 2].map((k) => {
      const all = socketPoints.map((i) => skin[3 * i + k]);
      return [Math.min(...all), Math.max(...all)];
    });
    const [wide, tall] = [(right - left) / 2, (high - low) / 2];
    const firstPoint = points.length / 3;
    for (let part = 0; part < SOCKET_CORNERS; part++) {
      const angle = (part / SOCKET_CORNERS) * 2 * Math.PI;
      points.push(left + wide * (1 + Math.cos(angle)), low + tall * (1 + Math.sin(angle)), back + wide);
      if (part > 1) triangles.push([firstPoint, firstPoint + part - 1, firstPoint + part]);
    }
  }
  return {
    ...createSurface(Float64Array.from(points), triangles),
    boneWeights: createHeadBoneWeights(points.length / 3),
  };
}

/**
 * Creates a dark wall behind the teeth, which bends back at the sides. It replaces the base model's own
 * inside of the mouth, which would flicker between the teeth.
 */
function buildMouthWall({
  subdividedMesh,
  baseModelPoints,
  points: skin,
}: SkinMesh): Surface & { boneWeights: PointValues } {
  const lips = subdividedMesh.quads
    .filter(({ kind }) => kind === 'mouth')
    .flatMap(({ corners }) => corners)
    .filter((i) => baseModelPoints[3 * i + 2] >= 1.34)
    .map((i) => [skin[3 * i], skin[3 * i + 1], skin[3 * i + 2]]);
  const wide = 1.5 * Math.max(...lips.map(([x]) => x));
  const front = Math.max(...lips.map(([, , z]) => z));
  const lipLine = lips.filter(([, , z]) => z > front - 0.08);
  const mouthHeight = lipLine.reduce((sum, [, y]) => sum + y, 0) / lipLine.length;
  const [columns, rows] = [12, 4];
  const points: number[] = [];
  const triangles: Triangle[] = [];
  for (let column = 0; column <= columns; column++)
    for (let row = 0; row <= rows; row++) {
      const aside = (2 * column) / columns - 1;
      // Make the wall deeper in the middle. Otherwise the chest would be visible through the open mouth of a
      // bowed head.
      const low = -0.2 - 0.12 * (1 - aside * aside);
      points.push(aside * wide, mouthHeight + mix(low, 0.2, row / rows), front - 0.55 - 0.16 * aside * aside);
      if (column === columns || row === rows) continue;
      const point = column * (rows + 1) + row;
      triangles.push([point, point + rows + 1, point + 1], [point + 1, point + rows + 1, point + rows + 2]);
    }
  return {
    ...createSurface(Float64Array.from(points), triangles),
    boneWeights: createHeadBoneWeights(points.length / 3),
  };
}
