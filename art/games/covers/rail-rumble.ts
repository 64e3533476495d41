/*
 * Lays a train along a viaduct above an autumn valley, once on a level curve and once on a
 * climbing one. Each layout gives `viaduct` a list of points, then places the engine and wagons by
 * hand to match it. The train does not read the line, so moving a point means moving the vehicles
 * near it too. The engine and its driver are built once on import and shared, while scenery and
 * passengers are built on each call.
 */
import { figure } from '../../figure/figure.ts';
import { cloud, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { passengerWagon, steamEngine } from '../../props/steamTrain.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The remainder picks one of four looks, so 5 gives the same look as 1; a fifth look also needs
 * the 4 changed. The wagons pass this function straight to `map`, which also supplies an index, so
 * a second parameter here would silently receive that index.
 */
export const railPassenger = (variant: number) =>
  figure(
    [
      { colour: '#ff9a3d', ears: 'cat', snout: 'cat', pose: 'cheer', face: { mood: 'laugh' } } as const,
      {
        hair: 'buns',
        hairColour: '#3fd0c0',
        topColour: '#ffd23f',
        pose: 'wave',
        face: { mood: 'glad' },
      } as const,
      { colour: '#8fd14f', ears: 'frog', pose: 'wave', face: { mood: 'happy' } } as const,
      {
        colour: '#b57a52',
        hair: 'spiky',
        hairColour: '#2a1a2e',
        topColour: '#ff5f8a',
        pose: 'cheer',
        face: { mood: 'laugh' },
      } as const,
    ][variant % 4] ?? {},
    { size: 0.62 },
  );
/**
 * This must stay above the engine, which takes the finished figure as soon as the module loads.
 */
export const trainDriver = figure(
  {
    colour: '#ffd0aa',
    hair: 'beard',
    hairColour: '#b5502f',
    hat: 'cap',
    hatColour: '#2f6b7a',
    topColour: '#2f6b7a',
    pose: 'wave',
    face: { mood: 'glad' },
  },
  { size: 0.66 },
);
export const wagonColours = ['#2f8f9a', '#e0703a', '#8a3f7a', '#c99a2f'];
/**
 * The engine is built without a place of its own, so each layout wraps it in a group that sets
 * position, turn and size.
 */
export const puffTheEngine = steamEngine('#8a357a', [0.3, 0.2], trainDriver);
/** A viaduct on pillars. Its upper side, which carries the track, follows the line. */
export const viaduct = (line: readonly Point[], width: number) => [
  groundStrip(matte('#c9a08a'), line, width),
  groundStrip(
    matte('#7a4a3a'),
    line.map(([x, y, z]): Point => [x, y + 0.04, z]),
    width * 0.62,
  ),
  ...line.slice(0, -1).flatMap(([x, y, z], i) => {
    // `slice` has dropped the last point, so a next point exists at each step and the fallback
    // only satisfies the type checker. Six points give five spans and five pillars; the last point
    // merely ends a span.
    const [nextX, , nextZ] = line[i + 1] ?? [x, y, z];
    // Boxes run along z, so the angle is measured from z towards x, in degrees. From [2.6, 6] to
    // [1.6, 2.4] the steps are -1 and -3.6, which gives about -164.5. That is a half turn from
    // 15.5, and a box looks the same either way.
    const turn = (Math.atan2(nextX - x, nextZ - z) * 180) / Math.PI;
    // The extra 0.4 makes neighbouring spans overlap and closes the gaps at bends. Spans stay
    // level at their first point's height; only the strips above them slope. A pillar reaches down
    // to y - 9.5 and the valley floor is at -6.5, so a pillar on a line higher than 3 would hang
    // in the air.
    return [
      box(matte('#b8705a'), width, 0.9, Math.hypot(nextX - x, nextZ - z) + 0.4, {
        at: [(x + nextX) / 2, y - 0.5, (z + nextZ) / 2],
        turn: [0, turn, 0],
        edgeRadius: 0.1,
      }),
      box(matte('#a8604c'), width * 0.9, 9, 1.1, { at: [x, y - 5, z], turn: [0, turn, 0], edgeRadius: 0.1 }),
    ];
  }),
];
/**
 * Remainders vary the rows without random numbers. Tree 4, for example, is a pine at x 7 in the
 * second colour, at height -3.4 and depth -12.
 */
export const valley = () => [
  box(matte('#b8502a'), 80, 1, 60, { at: [0, -7, -20] }),
  ...[-14, -5, 6, 15].map((x, i) =>
    withoutShadow(
      ball(matte(['#e0803a', '#c9602a', '#e89a4a', '#b84f2a'][i] ?? '#c9602a'), [8, 7, 5], {
        at: [x, -5, -24 - (i % 2) * 4],
      }),
    ),
  ),
  ...[-8, -6, -3.4, 4.4, 7, 9].map((x, i) =>
    tree(i % 2 ? 'round' : 'pine', ['#ff9a2f', '#e0502a', '#ffc23f'][i % 3], {
      at: [x, -3.4 - (i % 2), -11 - (i % 3)],
      size: 1.6,
    }),
  ),
  withoutShadow(cloud('rr', '#fff4dc', { at: [7, 6, -22], size: 2 })),
];

export const cover: Cover = {
  // The deck is at -1.1 and its upper strip 0.04 higher, so vehicles at -1.05 rest just on top.
  // Rotating the passenger list keeps the two wagons from looking alike.
  landscape: () => ({
    view: { ...WIDE, from: [2.4, 1.6, 14], at: [0.5, 1.9, 0], lens: 22 },
    things: [
      ...valley(),
      ...viaduct(
        [
          [2.6, -1.1, 6],
          [1.6, -1.1, 2.4],
          [-0.6, -1.1, -1.2],
          [-3.6, -1.1, -4.2],
          [-7.4, -1.1, -6],
          [-12, -1.1, -6.6],
        ],
        3.4,
      ),
      group([puffTheEngine], { at: [1.3, -1.05, 1.5], turn: [0, 24, 0], size: 1.02 }),
      passengerWagon(wagonColours[0] ?? '', [0, 1, 2, 3].map(railPassenger), {
        at: [-1.7, -1.05, -2.6],
        turn: [0, 42, 0],
        size: 0.98,
      }),
      passengerWagon(wagonColours[1] ?? '', [2, 3, 0, 1].map(railPassenger), {
        at: [-4.9, -1.05, -5.1],
        turn: [0, 60, 0],
        size: 0.98,
      }),
      puffs('st', '#ffffff', [0, 0, 0], [-4.6, 1.7, -3], 12, { at: [1.7, 3.9, 2.4], size: 1 }),
    ],
  }),
  // Wagons must rise and turn with the climbing line. Between [-1.5, -4.6] and [0.8, -7.4] the
  // heading is about 140.6 degrees, or -39.4 after a half turn, hence the second wagon's -38; its
  // 10 around x pitches it up the slope.
  portrait: () => ({
    view: { ...TALL, from: [-0.9, 4.4, 16.5], at: [0.2, 2.5, 0] },
    things: [
      ...valley(),
      ...viaduct(
        [
          [0.6, -1.1, 7],
          [0.3, -1.1, 3],
          [-1.3, -0.9, -1],
          [-1.5, -0.2, -4.6],
          [0.8, 0.8, -7.4],
          [4.2, 1.8, -8.6],
          [8, 2.4, -9],
        ],
        3.2,
      ),
      group([puffTheEngine], { at: [0.1, -1.05, 2.4], turn: [0, 10, 0], size: 1.12 }),
      passengerWagon(wagonColours[0] ?? '', [0, 1, 2, 3].map(railPassenger), {
        at: [-1.4, -0.8, -2.2],
        turn: [4, 8, 0],
        size: 1,
      }),
      passengerWagon(wagonColours[1] ?? '', [1, 2, 3, 0].map(railPassenger), {
        at: [-0.4, 0.2, -6],
        turn: [10, -38, 0],
        size: 1,
      }),
      passengerWagon(wagonColours[2] ?? '', [3, 1, 0, 2].map(railPassenger), {
        at: [2.9, 1.4, -8.2],
        turn: [0, -68, 8],
        size: 1,
      }),
      puffs('su', '#ffffff', [0, 0, 0], [-1.8, 3.6, -2], 13, { at: [0.2, 4.2, 3.1], size: 1 }),
    ],
  }),
};
