import type { Body } from './body.ts';
import { bell } from './curves.ts';
import type { Human, Points } from './human.ts';
import { normalsOf, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import type { Person } from './people.ts';

/** The middle of the left cheek on the free model, and how far its colour reaches, in decimetres */
const CHEEK = { x: 0.44, y: 6.93, wide: 0.36, high: 0.25 };

/**
 * Cheeks that glow while somebody is in love: a thin layer that lies under the skin, and comes out of it, from the middle
 * on, with the brows' inner ends. A frown keeps it in.
 */
export async function addBlush(model: Model, human: Human, body: Body, { skin: { tone, glow } }: Person) {
  const base = human.points;
  const faces = human.faces('body');
  const whole = trianglesOf(faces);
  const normals = normalsOf(body.points, whole);
  const onCheek = (i: number): [number, number] => [
    (Math.abs(base[3 * i]) - CHEEK.x) / CHEEK.wide,
    (base[3 * i + 1] - CHEEK.y) / CHEEK.high,
  ];
  const cheeks = faces
    .filter(({ at }) => at.every((i) => Math.hypot(...onCheek(i)) < 1.05 && base[3 * i + 2] > 0.7))
    .map((face) => ({
      ...face,
      uv: face.at.map((i) => {
        const [u, v] = onCheek(i);
        return [0.5 + u / 2.2, 0.5 + v / 2.2] as const;
      }),
    }));
  const out = (points: Points, share: (i: number) => number) =>
    points.map((value, i) => value + share(Math.floor(i / 3)) * normals[i]);
  model.add('blush', {
    points: out(body.points, (i) => -0.016 - 0.014 * Math.min(1, Math.hypot(...onCheek(i)) ** 2)),
    normals,
    triangles: trianglesOf(cheeks),
    uvs: uvsOf(cheeks),
    shares: body.shares,
    moves: {
      ...body.moves,
      browInnerUp: out(body.moves.browInnerUp, () => 0.16),
      frown: out(body.moves.frown, () => -0.65),
    },
    isLit: true,
    whole,
    materials: [
      // As brows and lashes are drawn
      model.material('blush', {
        colour: [0.55, 0.55, 0.55],
        picture: await model.picture(paintGlow(tone), 0.9),
        alpha: glow,
        mode: 'BLEND',
        isLit: true,
      }),
    ],
  });
}

function paintGlow([red, green, blue]: readonly number[]): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)].map((place) => (2.2 * (place + 0.5)) / SIZE - 1.1);
    const share = Math.max(0, bell(Math.hypot(x, y), 0.5) - 0.03);
    image.data.set([red * 1.05, green * 0.6, blue * 0.62, 255 * share], 4 * at);
  }
  return image;
}
