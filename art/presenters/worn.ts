import { type Body, clamp, headOnly, mix, step } from './body.ts';
import { type Field, follow, type Follower, type Human, type Place, type Points } from './human.ts';
import { surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { linear, recolour } from './paint.ts';
import type { Person } from './people.ts';

/** Sizes of the head that things were made for: in the free model's fitting files, and the same for all that is used */
const FITTING = [1.398, 2.2048, 1.8461] as const;
const UNSCALED: Place = [0, 0, 0];

export const fittingScale = (body: Points): Place => [
  Math.abs(body[3 * 5399] - body[3 * 11998]) / FITTING[0],
  Math.abs(body[3 * 791 + 1] - body[3 * 881 + 1]) / FITTING[1],
  Math.abs(body[3 * 962 + 2] - body[3 * 5320 + 2]) / FITTING[2],
];

/** Of the bones in what hangs on a body. What is stiff leaves the jaw's to the head. */
export function sharesOf({ refs, weights, count }: Follower, { shares }: Body, isStiff: boolean): Field {
  const all = new Float64Array(count * 4);
  for (let i = 0; i < count; i++) {
    const own = [0, 0, 0, 0];
    for (let r = 0; r < 3; r++)
      for (let k = 0; k < 4; k++) own[k] += weights[3 * i + r] * shares[4 * refs[3 * i + r] + k];
    const [root, neck, head, jaw] = own.map((share) => clamp(share));
    const sum = root + neck + head + jaw || 1;
    const held = isStiff ? [root, neck, head + jaw, 0] : [root, neck, head, jaw];
    all.set(
      held.map((share) => share / sum),
      4 * i,
    );
  }
  return all;
}

export const wear = (human: Human, { points: body }: Body, name: string, size = 1) => {
  const thing = human.follower(name);
  const [x, y, z] = fittingScale(body);
  return {
    thing,
    uvs: uvsOf(thing.faces),
    ...surface(follow(thing, body, [size * x, size * y, size * z]), trianglesOf(thing.faces)),
  };
};

/**
 * What shows between the lips. They stand too high for an opening as small as the page's, and of the lower teeth and
 * the back ones it would show no more than specks.
 */
export async function addMouth(model: Model, human: Human, body: Body) {
  const teeth = wear(human, body, 'Teeth_Base');
  const shares = sharesOf(teeth.thing, body, false);
  const front = frontOf(teeth.points);
  const isSeen = teeth.triangles.map((triangle) =>
    triangle.every(
      (i) =>
        shares[4 * i + 3] <= 0.4 &&
        teeth.points[3 * i + 2] > front - 0.115 &&
        teeth.normals[3 * i + 2] > -0.2,
    ),
  );
  const edge = Math.min(
    ...teeth.triangles.flatMap((triangle, at) =>
      isSeen[at] ? triangle.map((i) => teeth.points[3 * i + 1]) : [],
    ),
  );
  // The gums stay in the shade of the lip.
  const light = shadeBack(teeth.points, front, 0.105, [0.02, 0.9]).map(
    (value, i) => value * mix(0.12, 1, step(edge + 0.14, edge + 0.07, teeth.points[3 * i + 1])),
  );
  model.add('teeth', {
    ...teeth,
    points: teeth.points.map((value, i) => value - (i % 3 === 1 ? 0.036 : 0)),
    triangles: teeth.triangles.filter((_, i) => isSeen[i]),
    uvs: teeth.uvs.filter((_, i) => isSeen[i]),
    shares: headOnly(teeth.thing.count),
    light,
    materials: [
      model.material('teeth', {
        colour: [0.86, 0.8, 0.72],
        picture: await model.picture(await human.picture('teeth'), 0.85, 128),
        roughness: 0.4,
      }),
    ],
  });
  const tongue = wear(human, body, 'tongue01');
  model.add('tongue', {
    ...tongue,
    points: tongue.points.map((value, i) => value - [0, 0.15, 0.14][i % 3]),
    uvs: undefined,
    shares: sharesOf(tongue.thing, body, false),
    light: shadeBack(tongue.points, frontOf(tongue.points), 0.5, [0.03, 0.8]),
    materials: [model.material('tongue', { colour: linear([120, 58, 56]) })],
  });
}

const frontOf = (points: Points) =>
  points.reduce((most, value, i) => (i % 3 === 2 ? Math.max(most, value) : most), -Infinity);
const shadeBack = (points: Points, front: number, depth: number, [dark, light]: readonly number[]): Field =>
  Float64Array.from({ length: points.length / 3 }, (_, i) =>
    mix(dark, light, step(front - depth, front - 0.05, points[3 * i + 2])),
  );

/** Both sides, in one go */
export const twoSided = <T>(triangles: readonly (readonly T[])[]) =>
  triangles.flatMap(([a, b, c]): [T, T, T][] => [
    [a, b, c],
    [a, c, b],
  ]);

export const movesOf = (thing: Follower, { moves }: Body) =>
  Object.fromEntries(
    Object.entries(moves).map(([morph, by]) => [morph, follow(thing, by, UNSCALED)]),
  ) as Body['moves'];

export async function addLashes(model: Model, human: Human, body: Body, { lashes }: Person) {
  // As long as they come, they reach the brows.
  const strands = wear(human, body, lashes.style, 0.65);
  const picture = recolour(await human.picture(lashes.style), [18, 13, 12], 0);
  // Single hairs are thinner than the picture's dots: as they are, all is a grey haze.
  for (let at = 3; at < picture.data.length; at += 4)
    picture.data[at] = 255 * (picture.data[at] / 255) ** 0.65;
  model.add('lashes', {
    ...strands,
    triangles: twoSided(strands.triangles),
    uvs: twoSided(strands.uvs),
    whole: strands.triangles,
    shares: sharesOf(strands.thing, body, true),
    moves: movesOf(strands.thing, body),
    materials: [
      model.material('lashes', {
        colour: [0.4, 0.4, 0.4],
        picture: await model.picture(picture, 0.9, 256),
        alpha: lashes.strength,
        mode: 'BLEND',
        roughness: 1,
        gloss: 0,
      }),
    ],
  });
}
