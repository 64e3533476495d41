import { type Body, headOnly, mix, step } from './body.ts';
import { follow, type Human, type Place, type Points } from './human.ts';
import { facing, surface, trianglesOf } from './mesh.ts';
import type { Model } from './model.ts';
import { linear } from './paint.ts';
import type { Person } from './people.ts';
import { upperTeeth } from './teeth.ts';

/** Sizes of the head that things were made for: in the free model's fitting files, and the same for all that is used */
const FITTING = [1.398, 2.2048, 1.8461] as const;

const fittingScale = (body: Points): Place => [
  Math.abs(body[3 * 5399] - body[3 * 11998]) / FITTING[0],
  Math.abs(body[3 * 791 + 1] - body[3 * 881 + 1]) / FITTING[1],
  Math.abs(body[3 * 962 + 2] - body[3 * 5320 + 2]) / FITTING[2],
];

const wear = (human: Human, { points: body }: Body, name: string) => {
  const thing = human.follower(name);
  return surface(follow(thing, body, fittingScale(body)), trianglesOf(thing.faces));
};

/** In the middle of the upper lip's edge */
const UPPER_LIP = 474;

/** What shows between the lips: of the lower teeth an opening as small as the page's would show no more than specks. */
export async function addMouth(model: Model, human: Human, body: Body, { teeth: { high, fall } }: Person) {
  const [, edge, front] = body.points.subarray(3 * UPPER_LIP, 3 * UPPER_LIP + 3);
  const teeth = upperTeeth(edge + 0.006 + high, front - 0.084);
  model.add('teeth', {
    ...teeth,
    triangles: facing(teeth),
    shares: headOnly(teeth.points.length / 3, fall),
    isLit: true,
    materials: [await model.plain('teeth', [0.38, 0.288, 0.22])],
  });
  const { points, ...tongue } = wear(human, body, 'tongue01');
  const tip = tipOf(points);
  model.add('tongue', {
    ...tongue,
    // Thicker than it is, it fills what opens below the teeth.
    points: points.map((value, i) => [value, edge - 0.06 + 1.9 * (value - tip[1]), value - 0.1][i % 3]),
    triangles: facing({ points, ...tongue }),
    shares: headOnly(points.length / 3, 1),
    light: Float64Array.from({ length: points.length / 3 }, (_, i) =>
      mix(0.06, 0.4, step(tip[2] - 0.3, tip[2], points[3 * i + 2])),
    ),
    isLit: true,
    materials: [await model.plain('tongue', linear([120, 58, 56]))],
  });
}

/** The place that is farthest to the front */
function tipOf(points: Points): Place {
  let tip = 0;
  for (let i = 0; i < points.length; i += 3) if (points[i + 2] > points[tip + 2]) tip = i;
  return [points[tip], points[tip + 1], points[tip + 2]];
}
