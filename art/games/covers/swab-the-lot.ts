/*
 * Builds the wide and tall covers of a ride-on cleaning machine leaving a bright lane through a
 * greasy diner. Both pictures are put together from the same helpers: a room, lanes, puddles, the
 * machine with its driver, and a burger with a face. The floor's upper face is at height 0, and
 * puddles and lanes are placed a few hundredths above it. Puddle shapes depend on their seed, so
 * equal letters in the two pictures give the same puddle at another place and size.
 */
import { figure } from '../../figure/figure.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { puffs } from '../../props/puffs.ts';
import { star } from '../../props/shapes.ts';
import { face } from '../../studio/face.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, gloss, matte, metal, skin, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * One paint made when the module loads and used by the puddles and the loose drops alike, so a
 * change here reaches them all.
 */
const grease = gloss('#6e4524');
export const burgerWithFace = (where: { at: Point; turn: Point; size: number }) => {
  // Kept in a variable because the same bun is needed twice: as a part of the burger and as the
  // object that face is given to work on.
  const bun = group([ball(skin('#e39a4b'), [1, 0.72, 1], { at: [0, 0.35, 0] })]);
  // The seven seeds go round in steps of 1.2 radians. The remainder i % 3 moves a seed outwards in
  // x and down at once: seed 0 is at 0.3 and height 1.02, seed 2 uses 0.54 and 0.88.
  return group(
    [
      bun,
      face(bun, { mood: 'wow', eyesCentre: [0, 0.5], size: 0.6 }),
      ball('#5fc24a', [1.12, 0.12, 1.12], { at: [0, 0.12, 0] }),
      ball('#7a4326', [1.04, 0.2, 1.04], { at: [0, -0.08, 0] }),
      ball('#ffd23f', [1.12, 0.08, 1.12], { at: [0, 0.02, 0] }),
      ball(skin('#d98a3f'), [1, 0.3, 1], { at: [0, -0.35, 0] }),
      ...[0, 1, 2, 3, 4, 5, 6].map((i) =>
        ball('#fff0c8', [0.08, 0.04, 0.05], {
          at: [Math.cos(i * 1.2) * (0.3 + (i % 3) * 0.12), 1.02 - (i % 3) * 0.07, Math.sin(i * 1.2) * 0.35],
        }),
      ),
    ],
    where,
  );
};
/**
 * Eight flattened balls that overlap into one irregular patch.
 */
export const greasePuddle = (seed: string, at: Point, size: number) => {
  const random = createRandom(seed);
  // Here i itself is the angle in radians, so the balls go from 0 to 7, slightly more than a full
  // turn of 6.28. The x and z distances are separate draws, which keeps the outline from being
  // round.
  return group(
    Array.from({ length: 8 }, (_, i) =>
      ball(grease, [random(0.5, 1.2), random(0.06, 0.13), random(0.4, 0.9)], {
        at: [Math.cos(i) * random(0.2, 1.1), 0.03, Math.sin(i) * random(0.2, 0.9)],
      }),
    ),
    { at, size },
  );
};
/**
 * The counter reaches from 0 to 2.4 and its metal top starts at 2.3, so they overlap by 0.1 and no
 * gap shows. The top is also deeper, 2.4 against 1.8, and so overhangs by 0.3 at front and back.
 * The coral band stands 0.35 out from the wall.
 */
export const dinerBar = () => [
  box(striped(matte('#f7ecd4'), '#2fa39c', 'checks', 1.6), 44, 1, 44, { at: [0, -0.5, -6] }),
  box(matte('#17958c'), 44, 16, 0.6, { at: [0, 8, -9] }),
  box('#ff6f61', 44, 0.6, 0.5, { at: [0, 5.7, -8.6], edgeRadius: 0.16 }),
  box('#fff3dc', 18, 2.4, 1.8, { at: [0, 1.2, -7], edgeRadius: 0.3 }),
  box(metal(), 18.6, 0.4, 2.4, { at: [0, 2.5, -7], edgeRadius: 0.18 }),
  ...[-6, -3, 0, 3, 6].map((x) =>
    group(
      [
        post(metal(), 0.14, 0.14, 1.3),
        post(gloss('#ff4b3a'), 0.66, 0.66, 0.42, { at: [0, 1.2, 0], edgeRadius: 0.18 }),
        post(metal(), 0.5, 0.4, 0.14),
      ],
      { at: [x, 0, -4.9] },
    ),
  ),
  ...[-4.6, 0, 4.6].map((x) =>
    group([post(glow('#ffcf33', 0.35), 0.8, 0.3, 0.6), pill(matte('#0c5f5a'), 0.04, 3, { at: [0, 2, 0] })], {
      at: [x, 5.2, -5.4],
    }),
  ),
];
/** A lane of clean tiles. They are paler than the others and shine. */
const lane = (at: Point, turn: number, length: number) =>
  group(
    [
      box(gloss('#fffdf4'), 2.9, 0.06, length, { edgeRadius: 0.02 }),
      ...Array.from({ length: Math.floor(length / 1.5) }, (_, i) =>
        box(gloss('#5fe0d4'), 1.42, 0.08, 0.75, {
          at: [i % 2 ? 0.72 : -0.72, 0.01, (i + 0.5) * 1.5 - length / 2],
          edgeRadius: 0.03,
        }),
      ),
    ],
    { at, turn: [0, turn, 0] },
  );
/**
 * The roller and the foam in front of it form one group, so the machine receives them as a single
 * attachment. No placement is taken here; callers wrap the result in a group to move, turn and
 * scale it.
 */
const machine = (pose: 'hold' | 'cheer') =>
  rideOnMachine(
    '#2fb85a',
    group([
      rollerBrush('#ffcf33', '#ffffff', 2.8, 0.5, { at: [0, 0.5, 2] }),
      puffs('foam', '#ffffff', [-1.3, 0.2, 2.7], [1.3, 0.2, 2.7], 11, { size: 1 }),
    ]),
    figure({ ...heroes.greta, pose, face: { mood: 'glad' } }),
  );

export const cover: Cover = {
  // The lane of length 9 holds six coloured tiles, one per 1.5, placed left and right in turn. The
  // three loose balls of grease hang in the air as splashes.
  landscape: () => ({
    view: { from: [0, 4.4, 14], at: [0, 1.95, 0], lens: 28 },
    things: [
      ...dinerBar(),
      lane([1.5, 0.03, -3.6], -24, 9),
      group([machine('hold')], { at: [-0.6, 0, 1], turn: [0, -22, 7], size: 1.24 }),
      greasePuddle('a', [-4.2, 0, 2.2], 1.5),
      greasePuddle('b', [3.9, 0, 2.6], 1.4),
      greasePuddle('c', [-4.4, 0, -2.4], 1.3),
      greasePuddle('d', [5.4, 0, -1.4], 1.2),
      ball(grease, 0.28, { at: [-3, 1.5, 2.4] }),
      ball(grease, 0.18, { at: [-3.6, 2.2, 2.2] }),
      ball(grease, 0.2, { at: [1.8, 1.2, 3] }),
      burgerWithFace({ at: [3.9, 2.7, 0.6], turn: [10, -20, -22], size: 1.05 }),
    ],
  }),
  // The two lanes overlap near z 1.1, and the second lies 0.02 higher so that their surfaces don't
  // coincide and flicker. A lane of 8 has room for five tiles, since the count is rounded down,
  // and leaves 0.5 bare at one end.
  portrait: () => ({
    view: { from: [0, 8.5, 15], at: [0, 2, -0.8], lens: 32 },
    things: [
      ...dinerBar(),
      lane([0.7, 0.03, -2.6], -14, 8),
      lane([-0.4, 0.05, 3], 12, 4),
      group([machine('cheer')], { at: [0.1, 0, 1.4], turn: [-5, 10, -4], size: 1.28 }),
      greasePuddle('a', [-2.6, 0, 3.4], 1.2),
      greasePuddle('b', [2.9, 0, 2.8], 1.2),
      greasePuddle('c', [-2.5, 0, -1.8], 1.2),
      burgerWithFace({ at: [2.2, 4.4, 1.4], turn: [10, -14, -16], size: 0.85 }),
      star(glow('#ffffff', 0.8), { at: [1.7, 0.5, -1.6], size: 0.34 }),
    ],
  }),
};
