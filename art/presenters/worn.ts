import { type Body, clamp, headOnly, mix, step } from './body.ts';
import { type Field, follow, type Follower, type Human, type Place, type Points } from './human.ts';
import { facing, surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { linear } from './paint.ts';
import { upperTeeth } from './teeth.ts';

/** Sizes of the head that things were made for: in the free model's fitting files, and the same for all that is used */
const FITTING = [1.398, 2.2048, 1.8461] as const;

const fittingScale = (body: Points): Place => [
  Math.abs(body[3 * 5399] - body[3 * 11998]) / FITTING[0],
  Math.abs(body[3 * 791 + 1] - body[3 * 881 + 1]) / FITTING[1],
  Math.abs(body[3 * 962 + 2] - body[3 * 5320 + 2]) / FITTING[2],
];

/** Of the bones in what hangs on a body */
function sharesOf({ refs, weights, count }: Follower, { shares }: Body): Field {
  const all = new Float64Array(count * 4);
  for (let i = 0; i < count; i++) {
    const own = [0, 0, 0, 0];
    for (let r = 0; r < 3; r++)
      for (let k = 0; k < 4; k++) own[k] += weights[3 * i + r] * shares[4 * refs[3 * i + r] + k];
    const held = own.map((share) => clamp(share));
    const sum = held.reduce((total, share) => total + share) || 1;
    all.set(
      held.map((share) => share / sum),
      4 * i,
    );
  }
  return all;
}

const wear = (human: Human, { points: body }: Body, name: string) => {
  const thing = human.follower(name);
  return {
    thing,
    uvs: uvsOf(thing.faces),
    ...surface(follow(thing, body, fittingScale(body)), trianglesOf(thing.faces)),
  };
};

/** In the middle of the upper lip's edge */
const UPPER_LIP = 474;

/** What shows between the lips: of the lower teeth an opening as small as the page's would show no more than specks. */
export async function addMouth(model: Model, human: Human, body: Body) {
  // A word shows hardly any of them, a laugh does.
  const [, edge, front] = body.points.subarray(3 * UPPER_LIP, 3 * UPPER_LIP + 3);
  const teeth = upperTeeth(edge + 0.006, front - 0.084);
  model.add('teeth', {
    ...teeth,
    triangles: facing(teeth),
    shares: headOnly(teeth.points.length / 3),
    materials: [model.material('teeth', { colour: [0.53, 0.4, 0.305], roughness: 0.4 })],
  });
  const tongue = wear(human, body, 'tongue01');
  model.add('tongue', {
    ...tongue,
    points: tongue.points.map((value, i) => value - [0, 0.1, 0.1][i % 3]),
    triangles: facing(tongue),
    uvs: undefined,
    shares: sharesOf(tongue.thing, body),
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
