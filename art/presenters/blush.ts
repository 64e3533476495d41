import type { Body } from './body.ts';
import { bellCurve } from './curves.ts';
import type { BaseModel, Points } from './human.ts';
import { computeNormals, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import type { PresenterAppearance } from './people.ts';

/**
 * The centre of the left cheek on the base model, and half the width and height of the blush, in decimetres.
 */
const CHEEK = { x: 0.44, y: 6.93, wide: 0.36, high: 0.25 };

/**
 * Adds red cheeks for the feeling "love". They are a thin layer that usually lies hidden under the skin. The
 * morph `browInnerUp`, which is part of that feeling, lifts the layer above the skin. `frown` pushes it back.
 */
export async function addBlush(
  presenterModel: PresenterModel,
  baseModel: BaseModel,
  body: Body,
  { skin: { tone, loveBlush } }: PresenterAppearance,
) {
  const baseModelPoints = baseModel.points;
  const quads = baseModel.getQuads('body');
  const triangles = toTriangles(quads);
  const normals = computeNormals(body.points, triangles);
  const toCheekPosition = (i: number): [number, number] => [
    (Math.abs(baseModelPoints[3 * i]) - CHEEK.x) / CHEEK.wide,
    (baseModelPoints[3 * i + 1] - CHEEK.y) / CHEEK.high,
  ];
  const cheeks = quads
    .filter(({ corners }) =>
      corners.every((i) => Math.hypot(...toCheekPosition(i)) < 1.05 && baseModelPoints[3 * i + 2] > 0.7),
    )
    .map((quad) => ({
      ...quad,
      uv: quad.corners.map((i) => {
        const [u, v] = toCheekPosition(i);
        return [0.5 + u / 2.2, 0.5 + v / 2.2] as const;
      }),
    }));
  const pushOut = (points: Points, getDistance: (i: number) => number) =>
    points.map((value, i) => value + getDistance(Math.floor(i / 3)) * normals[i]);
  presenterModel.addMesh('blush', {
    points: pushOut(body.points, (i) => -0.016 - 0.014 * Math.min(1, Math.hypot(...toCheekPosition(i)) ** 2)),
    normals,
    triangles: toTriangles(cheeks),
    uvs: getUvs(cheeks),
    boneWeights: body.boneWeights,
    morphOffsets: {
      ...body.morphOffsets,
      browInnerUp: pushOut(body.morphOffsets.browInnerUp, () => 0.16),
      frown: pushOut(body.morphOffsets.frown, () => -0.65),
    },
    hasBakedLight: true,
    trianglesForNormals: triangles,
    materials: [
      // Use the same kind of material as for brows and lashes: blended, one-sided, and with the light already
      // stored in the vertex colours. Any other kind needs a further shader, which would delay the page's
      // first picture.
      presenterModel.addMaterial('blush', {
        colour: [0.55, 0.55, 0.55],
        texture: await presenterModel.addTexture(paintBlush(tone), 0.9),
        alpha: loveBlush,
        mode: 'BLEND',
        hasBakedLight: true,
      }),
    ],
  });
}

function paintBlush([red, green, blue]: readonly number[]): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const [x, y] = [pixel % SIZE, Math.floor(pixel / SIZE)].map(
      (place) => (2.2 * (place + 0.5)) / SIZE - 1.1,
    );
    const share = Math.max(0, bellCurve(Math.hypot(x, y), 0.5) - 0.03);
    image.data.set([red * 1.05, green * 0.6, blue * 0.62, 255 * share], 4 * pixel);
  }
  return image;
}
