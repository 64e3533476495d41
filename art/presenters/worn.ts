import type { Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { type Body, clamp, headOnly, mix, SKIN, step } from './body.ts';
import { type Field, follow, type Follower, type Human, type Place, type Points } from './human.ts';
import { surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { linear, recolour } from './paint.ts';
import type { Person } from './people.ts';
import { upperTeeth } from './teeth.ts';

/** Sizes of the head that things were made for: in the free model's fitting files, and the same for all that is used */
const FITTING = [1.398, 2.2048, 1.8461] as const;
const UNSCALED: Place = [0, 0, 0];

export const fittingScale = (body: Points): Place => [
  Math.abs(body[3 * 5399] - body[3 * 11998]) / FITTING[0],
  Math.abs(body[3 * 791 + 1] - body[3 * 881 + 1]) / FITTING[1],
  Math.abs(body[3 * 962 + 2] - body[3 * 5320 + 2]) / FITTING[2],
];

/** Of the bones in what hangs on a body. What is stiff leaves the jaw's to the head. */
function sharesOf({ refs, weights, count }: Follower, { shares }: Body, isStiff: boolean): Field {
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

/** In the middle of the upper lip's edge */
const UPPER_LIP = 474;

/** What shows between the lips: of the lower teeth an opening as small as the page's would show no more than specks. */
export async function addMouth(model: Model, human: Human, body: Body) {
  // A word shows hardly any of them, a laugh does.
  const [, edge, front] = body.points.subarray(3 * UPPER_LIP, 3 * UPPER_LIP + 3);
  const teeth = upperTeeth(edge - 0.014, front - 0.084);
  model.add('teeth', {
    ...teeth,
    shares: headOnly(teeth.points.length / 3),
    materials: [model.material('teeth', { colour: [0.53, 0.4, 0.305], roughness: 0.4 })],
  });
  const tongue = wear(human, body, 'tongue01');
  model.add('tongue', {
    ...tongue,
    points: tongue.points.map((value, i) => value - [0, 0.1, 0.1][i % 3]),
    uvs: undefined,
    shares: sharesOf(tongue.thing, body, false),
    light: shadeBack(tongue.points, frontOf(tongue.points), 0.5, [0.02, 0.33]),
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
const twoSided = <T>(triangles: readonly (readonly T[])[]) =>
  triangles.flatMap(([a, b, c]): [T, T, T][] => [
    [a, b, c],
    [a, c, b],
  ]);

const movesOf = (thing: Follower, { moves }: Body) =>
  Object.fromEntries(
    Object.entries(moves).map(([morph, by]) => [morph, follow(thing, by, UNSCALED)]),
  ) as Body['moves'];

/** For each point, the nearest one of the skin */
function onSkin(points: Points, body: Points): number[] {
  return Array.from({ length: points.length / 3 }, (_, at) => {
    let [nearest, least] = [0, Infinity];
    for (let i = 0; i < SKIN; i++) {
      const away = [0, 1, 2].reduce((sum, k) => sum + (points[3 * at + k] - body[3 * i + k]) ** 2, 0);
      if (away < least) [nearest, least] = [i, away];
    }
    return nearest;
  });
}

export async function addLashes(model: Model, human: Human, body: Body, { lashes }: Person) {
  // As long as they come, they reach the brows.
  const all = wear(human, body, lashes.style, lashes.long);
  const eyes = body.joints['eye.L'][1];
  const isWorn = all.triangles.map(
    (at) => !lashes.isUpperOnly || at.some((i) => all.points[3 * i + 1] > eyes),
  );
  const strands = {
    ...all,
    triangles: all.triangles.filter((_, i) => isWorn[i]),
    uvs: all.uvs.filter((_, i) => isWorn[i]),
  };
  const picture = recolour(await human.picture(lashes.style), [18, 13, 12], 0);
  // Single hairs are thinner than the picture's dots: as they are, all is a grey haze.
  for (let at = 3; at < picture.data.length; at += 4)
    picture.data[at] = 255 * (picture.data[at] / 255) ** 0.65;
  const skin = onSkin(strands.points, body.points);
  model.add('lashes', {
    ...strands,
    triangles: twoSided(strands.triangles),
    uvs: twoSided(strands.uvs),
    whole: strands.triangles,
    shares: sharesOf(strands.thing, body, true),
    moves: Object.fromEntries(
      Object.entries(movesOf(strands.thing, body)).map(([morph, by]) => [
        morph,
        // What they follow sinks behind the lids, but for a blink.
        morph.startsWith('blink')
          ? by
          : by.map((_, i) => body.moves[morph as Morph][3 * skin[Math.floor(i / 3)] + (i % 3)]),
      ]),
    ) as Body['moves'],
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
