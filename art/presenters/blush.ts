import type { Body } from './body.ts';
import { bell } from './curves.ts';
import type { HumanModel, Points } from './human.ts';
import { computeNormals, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import type { Person } from './people.ts';

/**
 * The centre of the left cheek on the free model, and half the width and height of the blush, in decimetres.
 */
const CHEEK = { x: 0.44, y: 6.93, wide: 0.36, high: 0.25 };

/**
 * Adds red cheeks for the feeling "love". They are a thin layer that usually lies hidden under the skin. The
 * morph `browInnerUp`, which is part of that feeling, lifts the layer above the skin. `frown` pushes it back.
 */
export async function addBlush(
  model: PresenterModel,
  human: HumanModel,
  body: Body,
  { skin: { tone, glow } }: Person,
) {
  const base = human.points;
  const faces = human.getFaces('body');
  const triangles = toTriangles(faces);
  const normals = computeNormals(body.points, triangles);
  const toCheekPosition = (i: number): [number, number] => [
    (Math.abs(base[3 * i]) - CHEEK.x) / CHEEK.wide,
    (base[3 * i + 1] - CHEEK.y) / CHEEK.high,
  ];
  const cheeks = faces
    .filter(({ at }) => at.every((i) => Math.hypot(...toCheekPosition(i)) < 1.05 && base[3 * i + 2] > 0.7))
    .map((face) => ({
      ...face,
      uv: face.at.map((i) => {
        const [u, v] = toCheekPosition(i);
        return [0.5 + u / 2.2, 0.5 + v / 2.2] as const;
      }),
    }));
  const pushOut = (points: Points, share: (i: number) => number) =>
    points.map((value, i) => value + share(Math.floor(i / 3)) * normals[i]);
  model.addMesh('blush', {
    points: pushOut(body.points, (i) => -0.016 - 0.014 * Math.min(1, Math.hypot(...toCheekPosition(i)) ** 2)),
    normals,
    triangles: toTriangles(cheeks),
    uvs: getUvs(cheeks),
    shares: body.shares,
    moves: {
      ...body.moves,
      browInnerUp: pushOut(body.moves.browInnerUp, () => 0.16),
      frown: pushOut(body.moves.frown, () => -0.65),
    },
    isLit: true,
    whole: triangles,
    materials: [
      // Blended, unlit and with one side, like brows and lashes: so the page needs no further shader.
      model.addMaterial('blush', {
        colour: [0.55, 0.55, 0.55],
        picture: await model.addPicture(paintBlush(tone), 0.9),
        alpha: glow,
        mode: 'BLEND',
        isLit: true,
      }),
    ],
  });
}

function paintBlush([red, green, blue]: readonly number[]): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)].map((place) => (2.2 * (place + 0.5)) / SIZE - 1.1);
    const share = Math.max(0, bell(Math.hypot(x, y), 0.5) - 0.03);
    image.data.set([red * 1.05, green * 0.6, blue * 0.62, 255 * share], 4 * at);
  }
  return image;
}
