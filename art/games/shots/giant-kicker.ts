/*
 * Builds a valley road with a giant's legs across it and a small car that drives between them.
 * `giantLeg`, `pippaInCar` and `valleyAtDistance` are exported and take their motion as plain
 * numbers (kick angle, flame length, driven distance), so a caller can pose any moment without
 * stored state. The shots below use them with fixed numbers. Forwards for the car is negative z,
 * while the giant's toes point the other way, towards the camera.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { giantBoot } from '../../props/giantBoot.ts';
import { cloud, house, tree } from '../../props/outdoors.ts';
import { jetFlame } from '../../props/jetFlame.ts';
import { puffs } from '../../props/puffs.ts';
import { car } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gold, matte, striped } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * Height of the joint on which a leg swings. `giantLeg` hangs the boot this far below the group's
 * origin and lifts the group by the same amount, so with no kick the foot stands exactly at `at`.
 * Both uses must stay equal, or the foot leaves the ground or sinks into it.
 */
const HIP = 13.5;
/** A leg of the giant, its toes towards the player. `kickDegrees` swings it forwards from the hip. */
export const giantLeg = (at: Point, kickDegrees = 0, tiltDegrees = 0) =>
  group(
    [
      giantBoot(
        [
          [-0.45, 2.8, 0],
          [-0.45, 5, 0],
          [-0.45, 9.5, 0],
        ],
        { at: [0, -HIP, 0], turn: [0, -90, 0], size: 1.5 },
      ),
    ],
    { at: [at[0], at[1] + HIP, at[2]], turn: [-kickDegrees, 0, tiltDegrees] },
  );

/** Pippa in her car. She drives away from the camera. */
export const pippaInCar = (traits: FigureTraits, where: Placement, flameLength = 0) =>
  group(
    [
      group(
        [
          car('#ff3b3b', 'open'),
          figure(
            { ...heroes.pippa, pose: 'ride', ...traits },
            { at: [-0.35, 0.55, 0], turn: [0, 90, 0], size: 0.8 },
          ),
          ...(flameLength > 0
            ? [-0.42, 0.42].map((z) =>
                jetFlame({
                  at: [-1.4, 0.75, z],
                  turn: [-90, -14, -90 - z * 40],
                  size: [0.6, 0.7 * flameLength, 0.6],
                }),
              )
            : []),
        ],
        { turn: [0, 90, 0] },
      ),
    ],
    where,
  );

/**
 * The roadside pattern has four things, so it repeats after 4 × 4.5 = 18 units. The lane marks and
 * the wrap in `valleyAtDistance` write 4.5, 18 and 45 as plain numbers, which must follow if this
 * value changes.
 */
const ROADSIDE_GAP = 4.5;
/**
 * Things beside the road, `ROADSIDE_GAP` units apart. After four different things, the first one follows
 * again.
 */
const roadside = (i: number): Placement & { draw: (where: Placement) => ReturnType<typeof house> } => {
  const walls = ['#fff0dc', '#ffd9c4'];
  const roofs = ['#ff7a4a', '#3f8fe0'];
  // Odd places get a tree, round for 1 and pine for 3. Even places get a house: 0 takes the first
  // wall and roof, 2 the second. Halving is safe for the index because `i` is even there.
  return i % 2
    ? { draw: (where) => tree(i % 4 === 1 ? 'round' : 'pine', '#3fa04a', where), size: 1.5 }
    : { draw: (where) => house(walls[(i / 2) % 2], roofs[(i / 2) % 2], where), size: 1.7 };
};
/** The valley after a drive of `drivenDistance` units. It repeats every 18 units. */
export const valleyAtDistance = (drivenDistance = 0) => [
  box(striped(matte('#6ac85a'), '#74d163', 'layers', 4.5), 90, 1, 72, {
    at: [0, -0.5, -30 + (drivenDistance % 9)],
  }),
  withoutShadow(box(matte('#e2cd94'), 5.4, 0.04, 72, { at: [0, 0.01, -30] })),
  ...Array.from({ length: 12 }, (_, i) =>
    withoutShadow(
      box(matte('#fff6dc'), 0.5, 0.04, 1.7, { at: [0, 0.04, 7 - i * 4.5 + (drivenDistance % 4.5)] }),
    ),
  ),
  withoutShadow(ball(matte('#8fdc6a'), [26, 7, 6], { at: [-24, -1, -62] })),
  withoutShadow(ball(matte('#a8e67a'), [30, 6, 6], { at: [20, -1, -64] })),
  withoutShadow(cloud('v1', '#ffffff', { at: [-24, 17, -60], size: 4 })),
  withoutShadow(cloud('v2', '#ffffff', { at: [22, 20, -60], size: 3.6 })),
  ...[-1, 1].flatMap((side) =>
    Array.from({ length: 10 }, (_, i) => {
      // The right side starts one place later, so a house on one side faces a tree on the other.
      const { draw: make, size } = roadside((i + (side > 0 ? 1 : 0)) % 4);
      // The ground, the lane marks and the roadside wrap after 9, 4.5 and 18 units, which all
      // divide 18. After 20 units each of them has moved by 2.
      const z = 6 - i * ROADSIDE_GAP + (drivenDistance % 18);
      // A thing that has passed z 8 goes to the far end of its row: 45 is ten places of 4.5, so
      // the gaps stay even. At a distance of 10 the first thing would be at 16 and goes to -29.
      const back = z > 8 ? z - 45 : z;
      return make({ at: [side * (8.4 + (i % 2) * 1.2), 0, back], turn: [0, -side * 24, 0], size });
    }),
  ),
];

/**
 * The two extra objects are placed in the figure's own space, so they follow `where` with its turn
 * and size.
 */
const cow = (where: Placement) =>
  figure(
    {
      colour: felt('#ffffff'),
      ears: 'cow',
      innerEarColour: '#ffb3bd',
      snout: 'cow',
      snoutColour: '#ffb8aa',
      hair: 'tuft',
      hairColour: '#3a2a2a',
      body: 'round',
      bellyColour: '#ffc4b8',
      legColour: felt('#ffffff'),
      shoeColour: '#3a2a2a',
      gloveColour: '#3a2a2a',
      pose: 'sit',
      stance: { leftHand: [-1.5, 1.9, 0.2], rightHand: [1.5, 1.9, 0.2] },
      face: { mood: 'wow', mouth: 'none' },
      extraObjects: [
        ball(felt('#3a2f3a'), [0.34, 0.4, 0.2], { at: [0.5, 0.95, 0.55], turn: [0, 34, 0] }),
        post(gold(), 0.36, 0.18, 0.42, { at: [0, 0.95, 0.8], edgeRadius: 0.1 }),
      ],
    },
    where,
  );

/**
 * `drawPlace` is the function itself: called without an argument, it draws the valley at distance
 * 0.
 */
export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 3, -2]),
  drawPlace: valleyAtDistance,
  drawCounterIcon: () => trophy(gold(), { at: [0, -0.4, 0], turn: [10, -18, 0] }),
  helps: {
    counterValue: 5,
    counterChange: 1,
    sticker: 'boost',
    drawHero: () => [giantLeg([-3.5, 0, -8.5]), giantLeg([3.5, 0, -8.5])],
    // The last argument switches on two flames behind the car. With the default of 0, as in the
    // other shots, `pippaInCar` adds none.
    drawAction: () => [
      pippaInCar({}, { at: [0.2, 1.5, -1.8], turn: [16, 0, -5], size: 1.35 }, 1),
      puffs('b', '#fff3d0', [-0.6, 0.2, 0], [1, 0.3, 3], 7, { at: [0, 0.1, 2.6], size: 0.9 }),
    ],
    bubbleTarget: [-0.6, 2.4, -1],
  },
  hurts: {
    counterValue: 5,
    sticker: 'throw',
    drawHero: () => [
      giantLeg([-4.6, 0, -12]),
      giantLeg([4.6, 0, -12]),
      pippaInCar({ pose: 'cheer' }, { at: [2.3, 0.35, 1.6], turn: [-9, -34, 12], size: 1.2 }),
    ],
    drawAction: () => [
      cow({ at: [-1.4, 0.3, 0.6], turn: [0, 14, -10], size: 1.3 }),
      puffs('c1', '#fff3d0', [-0.8, 0, 0], [-2.6, 0.3, 0.6], 6, { at: [-1.6, 0.2, 0.8] }),
      puffs('c2', '#fff3d0', [0.8, 0, 0], [2.6, 0.3, 0.6], 6, { at: [-1.2, 0.2, 0.6] }),
    ],
    bubbleTarget: [-1.4, 3.4, 0.6],
  },
  strongest: {
    counterValue: 0,
    counterChange: -5,
    sticker: 'reset',
    // The turn of 160 degrees brings the car almost right round, so Pippa comes flying towards the
    // camera. One leg stands here, and the kicking one is in `drawAction`.
    drawHero: () => [
      giantLeg([-4, 0, -9]),
      pippaInCar(
        { pose: 'cheer', face: { mood: 'wow' } },
        { at: [-0.7, 1.5, 3], turn: [-24, 160, 20], size: 1.15 },
      ),
      ...[
        [-3.6, 3.4, -1],
        [-3.1, 0.9, 3],
        [2.6, 5.4, 0],
      ].map(([x = 0, y = 0, z = 0], i) =>
        trophy(gold(), { at: [x, y, z], turn: [i * 30, i * 50, i * 70 - 40], size: 0.95 }),
      ),
    ],
    // A swing of 26 degrees on a leg of 13.5 brings the foot about 5.9 towards the camera and 1.4
    // up, so it ends near z -2.1 although `at` says -8.
    drawAction: () => giantLeg([2.8, 0.2, -8], 26, -4),
    bubbleTarget: [1.6, 3.2, -1],
  },
};
