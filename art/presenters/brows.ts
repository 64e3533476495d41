import { type Body, clamp, step } from './body.ts';
import type { Face, Human, Points } from './human.ts';
import type { Model } from './model.ts';
import { recolour } from './paint.ts';
import type { Person } from './people.ts';
import { movesOf, sharesOf, twoSided, wear } from './worn.ts';

const WIDE = 512;

/** The picture has both brows with much room between them: one is enough, and fills it. */
function trim(picture: ImageData, [low, high]: readonly [number, number], inner: number) {
  const [top, bottom] = [Math.floor((1 - high) * picture.height), Math.ceil((1 - low) * picture.height)];
  const image = new ImageData(WIDE, bottom - top);
  image.data.set(picture.data.subarray(4 * WIDE * top, 4 * WIDE * bottom));
  for (let at = 3; at < image.data.length; at += 4) {
    const along = ((at >> 2) % WIDE) / WIDE;
    // Full where hairs lie close together, and thin towards the nose
    const full = clamp(1.7 * (image.data[at] / 255) ** 0.75);
    image.data[at] = 255 * full * (inner + (1 - inner) * step(0.03, 0.28, along));
  }
  return image;
}

/** A brow's moves, the same over its whole height: its hairs go up and down, and don't swell. */
function stiff(points: Points, moves: Points): Points {
  const stiffened = moves.slice();
  const count = points.length / 3;
  for (let i = 0; i < count; i++) {
    let [sum, weight] = [0, 0];
    for (let j = 0; j < count; j++) {
      const apart = (points[3 * j] - points[3 * i]) / 0.04;
      if (Math.abs(apart) > 3) continue;
      const share = Math.exp(-apart * apart);
      sum += share * moves[3 * j + 1];
      weight += share;
    }
    stiffened[3 * i + 1] = sum / weight;
  }
  return stiffened;
}

export async function addBrows(model: Model, human: Human, body: Body, { brows, hair }: Person) {
  const strands = wear(human, body, brows.style);
  const isLeft = ({ at }: Face) => strands.points[3 * at[0]] > 0;
  const heightsOf = (faces: readonly Face[]) => {
    const all = faces.flatMap(({ uv }) => uv.map(([, v]) => v));
    return [Math.min(...all), Math.max(...all)] as const;
  };
  const { faces } = strands.thing;
  const [left, right] = [true, false].map((side) => heightsOf(faces.filter((face) => isLeft(face) === side)));
  const marks = strands.uvs.map((corners, i) => {
    const ofLeft = strands.points[3 * strands.triangles[i][0]] > 0;
    const [low, high] = ofLeft ? left : right;
    return corners.map(([u, v]) => [ofLeft ? u : 1 - u, 1 - (1 - v - low) / (high - low)] as const);
  });
  const room = (brows.slim ?? 0) * 0.5 * (left[1] - left[0]);
  model.add('brows', {
    ...strands,
    triangles: twoSided(strands.triangles),
    uvs: twoSided(marks),
    whole: strands.triangles,
    // They lie on the skin, not in it.
    points: strands.points.map((value, i, all) => {
      const raised = i % 3 === 1 ? (brows.lift ?? 0) * step(0.3, 0.1, Math.abs(all[i - 1])) : 0;
      return value + raised + 0.012 * strands.normals[i];
    }),
    shares: sharesOf(strands.thing, body, true),
    moves: Object.fromEntries(
      Object.entries(movesOf(strands.thing, body)).map(([morph, by]) => [morph, stiff(strands.points, by)]),
    ) as Body['moves'],
    materials: [
      model.material('brows', {
        colour: [0.4, 0.4, 0.4],
        picture: await model.picture(
          recolour(
            trim(await human.picture(brows.style), [left[0] - room, left[1] + room], brows.inner ?? 0.25),
            hair.colour.map((value) => value * brows.tone),
            0.3,
          ),
          0.9,
        ),
        alpha: brows.strength,
        mode: 'BLEND',
        roughness: 1,
        gloss: 0,
      }),
    ],
  });
}
