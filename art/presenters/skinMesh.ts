import { type Body, createHeadBoneWeights, isEar, mix, smoothstep } from './body.ts';
import type { Quad, PointValues, HumanModel, Points } from './human.ts';
import { computeNormals, type Surface, createSurface, type Triangle, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import { createNormalMap, toLinear, noise } from './paint.ts';
import type { Person } from './people.ts';
import { isChestFace, convertToSkinPicture, paintSkin } from './skinPicture.ts';
import { getHairDepth } from './hairStyles.ts';
import { subdivide } from './subdivide.ts';
import type { Neckline } from './garment.ts';

/** The number of corners of the disc behind each eye. */
const SOCKET_CORNERS = 24;

/** Creates the skin of head, neck and chest. What clothes cover is left out. */
export function buildSkin(
  human: HumanModel,
  { points: body, boneWeights: bodyWeights }: Body,
  neckline: Neckline,
) {
  const getBareDistance = (positions: Points, boneWeights: ArrayLike<number>, i: number) =>
    neckline(positions[3 * i], positions[3 * i + 1], positions[3 * i + 2]) +
    9 * smoothstep(0.02, 0.3, boneWeights[4 * i + 2] + boneWeights[4 * i + 3]);
  const finerMesh = subdivide(
    human
      .getFaces('body')
      .filter(({ corners }) => corners.some((i) => getBareDistance(body, bodyWeights, i) > -0.35))
      .map((face) => ({ ...face, kind: getFaceKind(face) })),
  );
  const points = finerMesh.interpolate(body);
  const boneWeights = finerMesh.interpolate(bodyWeights, 4);
  const triangles = toTriangles(finerMesh.faces);
  const normals = computeNormals(points, triangles);
  for (let i = 0; i < points.length; i += 3) {
    // Move the skin near the neckline a little inwards, so that it stays under the clothes.
    const sinkDistance = 0.09 * smoothstep(0, -0.12, getBareDistance(points, boneWeights, i / 3));
    for (let k = 0; k < 3; k++) points[i + k] -= sinkDistance * normals[i + k];
  }
  return {
    finerMesh,
    points,
    normals,
    triangles,
    boneWeights,
    freeModelPoints: finerMesh.interpolate(human.points),
  };
}
export type Skin = ReturnType<typeof buildSkin>;

/** Recognises the inside of the mouth and the eye sockets by their position on the free model's picture. */
function getFaceKind({ uv }: Quad): 'skin' | 'mouth' | 'socket' {
  const isWithin = (left: number, right: number, top: number, bottom: number) =>
    uv.every(([u, v]) => u * 512 > left && u * 512 < right && (1 - v) * 512 > top && (1 - v) * 512 < bottom);
  if (isWithin(385, 476, 440, 513)) return 'mouth';
  return isWithin(-1, 80, 185, 235) ? 'socket' : 'skin';
}

export interface SkinLight {
  /** How much light reaches each point, as if the person had no hair. */
  withoutHair: PointValues;
  /** The same with hair, which throws shadows. */
  withHair: PointValues;
}

export async function addSkin(
  model: PresenterModel,
  human: HumanModel,
  body: Body,
  person: Person,
  skin: Skin,
  light: SkinLight,
) {
  const { finerMesh, freeModelPoints } = skin;
  const picture = paintSkin(await human.loadPicture(person.skin.picture), person, {
    faces: finerMesh.faces.filter(({ kind }) => kind === 'skin'),
    freeModelPoints,
    light: light.withoutHair.map((value, i) => mix(value, light.withHair[i], person.hair.faceShadow ?? 0.6)),
    hairDepths: light.withoutHair.map((_, i) =>
      person.hair.isOverEars &&
      isEar(freeModelPoints[3 * i], freeModelPoints[3 * i + 1], freeModelPoints[3 * i + 2])
        ? 1
        : getHairDepth(body, [skin.points[3 * i], skin.points[3 * i + 1], skin.points[3 * i + 2]]),
    ),
  });
  const pores = createNormalMap(128, (x, y) => 0.9 * noise(x / 2, y / 2, 64) + 0.7 * noise(x / 4, y / 4, 32));
  const morphOffsets = Object.fromEntries(
    Object.entries(body.morphOffsets).map(([name, offsets]) => [name, finerMesh.interpolate(offsets)]),
  ) as Body['morphOffsets'];
  // Smooth hair covers the sides of the head. Leave them out: the camera sees them edge-on, where they would
  // be visible as light dots.
  const isHidden = (i: number) =>
    person.hair.style === 'bob' &&
    Math.abs(freeModelPoints[3 * i]) > 0.62 &&
    freeModelPoints[3 * i + 1] > 6.6 &&
    freeModelPoints[3 * i + 2] < 0.85;
  // Leave out the back of the head: the head never turns far enough to show it.
  const visibleFaces = finerMesh.faces.filter(({ corners }) =>
    corners.some((i) => skin.normals[3 * i + 2] > -0.35 && !isHidden(i)),
  );
  const look = {
    picture: await model.addPicture(picture, 0.9),
    bumps: { picture: await model.addPicture(pores, 0.8), repeat: 14, strength: 0.25 },
  };
  const wholeSurface = skin.triangles;
  // The neck's part of the picture is stretched. Pores would look like stripes there.
  const poreless = { ...look, bumps: { ...look.bumps, strength: 0 } };
  for (const [name, isOnChest] of [
    ['skin', false],
    ['neck', true],
  ] as const) {
    const faces = visibleFaces.filter((face) => face.kind === 'skin' && isChestFace(face) === isOnChest);
    model.addMesh(name, {
      ...skin,
      triangles: toTriangles(faces),
      uvs: getUvs(faces, (uv) => convertToSkinPicture(uv, isOnChest)),
      morphOffsets,
      wholeSurface,
      materials: [model.addMaterial('skin', isOnChest ? poreless : look)],
    });
  }

  const lips = toLinear(person.skin.lips.map((value) => 0.33 * value));
  model.addMesh('lip_inner', {
    ...buildSocketBacks(skin),
    isLit: true,
    materials: [await model.addPlainMaterial('lip_inner', lips)],
  });
  model.addMesh('mouth_cavity', {
    ...buildMouthWall(skin),
    isLit: true,
    materials: [await model.addPlainMaterial('mouth_cavity', [0.005, 0.002, 0.002])],
  });
}

/**
 * Creates a flat disc behind each eye, which shows between lid and eyeball. The real sockets would be seen
 * edge-on and visible as dots on the skin.
 */
function buildSocketBacks({ finerMesh, points: skin }: Skin): Surface & { boneWeights: PointValues } {
  const sockets = finerMesh.faces.filter(({ kind }) => kind === 'socket').flatMap(({ corners }) => corners);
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
 * Creates a dark wall behind the teeth, which bends back at the sides. The free model's own inside of the
 * mouth would flicker between the teeth.
 */
function buildMouthWall({
  finerMesh,
  freeModelPoints,
  points: skin,
}: Skin): Surface & { boneWeights: PointValues } {
  const lips = finerMesh.faces
    .filter(({ kind }) => kind === 'mouth')
    .flatMap(({ corners }) => corners)
    .filter((i) => freeModelPoints[3 * i + 2] >= 1.34)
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
