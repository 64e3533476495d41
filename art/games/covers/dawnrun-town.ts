/*
 * Builds the cover scenes of a runner with a basket of bread on a street between houses. The
 * street is modelled flat around the origin and tilted as a whole, so whatever stands on it is
 * placed separately, in scene coordinates, and has to follow the slope by its own numbers. The
 * basket is attached to the figure instead, so it moves with each pose and position. The wide
 * scene uses a level street, and the tall one a rising street that is also lowered.
 */
import { figure } from '../../figure/figure.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { house, sun } from '../../props/outdoors.ts';
import { createRandom } from '../../studio/random.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { matte, skin, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, TALL } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const walls = ['#ff9fc0', '#ffc7b0', '#ffb08a', '#ff86a8', '#ffe0c0'];
const roofs = ['#7a5fc4', '#3ec6c9', '#a13f6f'];
/**
 * A street with three lanes between two rows of houses. It leads away from the camera and rises by
 * `slopeDegrees`.
 */
export const townStreet = (slopeDegrees: number) => {
  // The seed is fixed, so both covers get the same houses whatever the slope. The left row is
  // drawn completely before the right row, so a change to the number of houses or to the order of
  // draws alters the right row too.
  const random = createRandom('dawn');
  // The marks at x 1.55 and -1.55 divide the road into a middle lane 3.1 wide and outer lanes of
  // about 3.05, which end at the pavements at 4.6. The turn is around the origin, so a positive
  // slope lifts the far end and lowers the part nearer than z 0.
  return group(
    [
      box(matte('#8f7fc4'), 9.6, 1, 60, { at: [0, -0.5, -20] }),
      ...[-1, 1].flatMap((side) => [
        box(matte('#d9c8ee'), 2.6, 1.2, 60, { at: [side * 5.9, -0.42, -20], edgeRadius: 0.12 }),
        ...Array.from({ length: 12 }, (_, i) =>
          box(matte('#fff0dc'), 0.22, 0.1, 1.5, { at: [side * 1.55, 0.02, 5 - i * 3.4], edgeRadius: 0.04 }),
        ),
        ...Array.from({ length: 8 }, (_, i) =>
          house(random.pick(walls), random.pick(roofs), {
            at: [side * random(8, 8.6), 0, 2.5 - i * 4.3],
            turn: [0, side * -72, 0],
            size: random(1.9, 2.5),
          }),
        ),
      ]),
    ],
    { turn: [slopeDegrees, 0, 0] },
  );
};
/**
 * `turn` is used for two axes at once, so one number gives each roll a different heading and tilt.
 */
export const breadRoll = (at: Point, turn: number, size = 1) =>
  group(
    [
      ball(skin('#e39a4b'), [0.36, 0.24, 0.26]),
      ...[-0.14, 0.02, 0.18].map((x) =>
        pill('#ffd9a0', 0.03, 0.28, { at: [x, 0.2, 0.04], turn: [0, 0, 24] }),
      ),
    ],
    { at, turn: [20, turn, turn], size },
  );
/**
 * The negative z puts the basket and its rolls behind the figure's middle. The positions are in
 * the figure's own space.
 */
const basket = group([
  post(striped(matte('#b8743c'), '#d99a5a', 'rows', 0.14), 0.52, 0.68, 0.9, { at: [0, 0.75, -0.85] }),
  breadRoll([-0.25, 1.75, -0.85], 20, 1.15),
  breadRoll([0.28, 1.8, -0.9], 80, 1.15),
  breadRoll([0, 2.05, -0.85], 140, 1.15),
]);
/**
 * The posts are 1.3 high and end inside the board, which spans y 0.84 to 1.46. The balls start at
 * 1.4, so they rest on the board without a gap.
 */
export const roadBarrier = (at: Point, size = 1) =>
  group(
    [
      box(striped('#ff4b3e', '#ffffff', 'columns', 0.5), 2.7, 0.62, 0.3, {
        at: [0, 1.15, 0],
        edgeRadius: 0.12,
      }),
      ...[-1, 1].map((side) => post('#5b4a8a', 0.2, 0.13, 1.3, { at: [side * 0.95, 0, 0] })),
      ...[-1, 1].map((side) => ball('#ffb52e', 0.2, { at: [side * 0.95, 1.6, 0] })),
    ],
    { at, size },
  );
/**
 * `extraObjects` comes after the spread, so it would replace a list that the hero already had, not
 * add to it.
 */
export const rosaWithBasket = { ...heroes.rosa, extraObjects: [basket] };

export const cover: Cover = {
  landscape: () => ({
    view: { from: [0.8, 1.9, 13], at: [0, 2.2, 0], lens: 29 },
    halo: { at: [0.5, 0.62], colour: '#fff0a8', size: 0.5 },
    things: [
      townStreet(0),
      withoutShadow(sun('#ffd34d', { at: [0, 3.5, -50], size: 4 })),
      monsterTruck('#8a3fd0', {}, { at: [2.9, 0, -4.4], turn: [0, -14, 0], size: 1.2 }),
      roadBarrier([-3.2, 0, -2.6]),
      figure(
        { ...rosaWithBasket, pose: 'run', face: { mood: 'wow', lookDirection: [0.8, 0.2] } },
        { at: [-0.7, 0.05, 2.4], turn: [0, -8, -4], size: 1.35 },
      ),
      breadRoll([-2.6, 3.9, 1.6], 40, 1.2),
      breadRoll([1.2, 4.2, 0.8], 110, 1.1),
    ],
  }),
  // `townStreet` takes no position, so an outer group lowers it by 1.4. At z -13 a slope of 9
  // degrees lifts the road by about 2.06, to y 0.66, which is why the truck stands near there at
  // 0.5. A new slope or offset needs new heights for the truck, the barrier and the runner.
  portrait: () => ({
    view: TALL,
    halo: { at: [0.5, 0.78], colour: '#fff0a8', size: 0.5 },
    things: [
      group([townStreet(9)], { at: [0, -1.4, 0] }),
      withoutShadow(sun('#ffd34d', { at: [0, 11.5, -50], size: 4.6 })),
      roadBarrier([0.4, -1.1, 2.2], 1.15),
      monsterTruck('#8a3fd0', {}, { at: [1.6, 0.5, -13], size: 1.1 }),
      figure(
        { ...rosaWithBasket, pose: 'jump', face: { mood: 'laugh' } },
        { at: [-0.1, 1, 2], turn: [0, 10, 6], size: 1.38 },
      ),
      breadRoll([-2.5, 3.6, 2], 40, 1.2),
      breadRoll([2.5, 3.2, 2], 110, 1.1),
    ],
  }),
};
