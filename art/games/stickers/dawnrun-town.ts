/*
 * Builds six models for a running and driving theme, among them a barrier, a slime puddle and a
 * tunnel of coloured rings. Repeated parts come from mapping over a few positions or colours, with
 * the index supplying small changes in size, height or depth. One slime paint is made when the
 * module loads and is shared by the parts of the puddle.
 */
import { headOf } from '../../figure/figure.ts';
import { jetpack } from '../../props/jetpack.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { sneaker } from '../../props/sneaker.ts';
import { flame } from '../../props/things.ts';
import { gloss, glow, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, ring, tube } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * Shared by the three flat balls and both drips in slick, so they look like one substance.
 */
const goo = paint('#59d92f', { roughness: 0.1, lacquer: 1, glow: 0.1 });

export const stickers: Stickers = {
  // Calls the imported `jetpack`; the key of the same name is not in scope here.
  jetpack: () => jetpack('#ff5d8f', '#7a3a66', { turn: [8, -20, -14] }),
  // Posts and lamps both stand at x = -1.1 and 1.1, so move them together. The boards are 0.78
  // high with centres 1.1 apart, which leaves a gap of 0.32.
  barrier: () =>
    group(
      [
        ...[-1.1, 1.1].map((x) => pill(matte('#ffffff'), 0.2, 2.4, { at: [x, -0.35, -0.2] })),
        ...[0.55, -0.55].map((y) =>
          box(
            paint('#ff5a1f', { pattern: 'columns', patternColour: '#ffffff', patternSize: 0.55 }),
            3.3,
            0.78,
            0.4,
            {
              at: [0, y, 0],
              edgeRadius: 0.16,
            },
          ),
        ),
        ...[-1.1, 1.1].map((x) => ball(glow('#ffd21f', 0.5), 0.34, { at: [x, 1.2, -0.1] })),
      ],
      { turn: [6, -18, 10] },
    ),
  // The drips start at different heights, -0.6 and -0.3, but both end at -1.15, the middle height
  // of the main puddle, so their lower ends disappear into it.
  slick: () =>
    group([
      ball(goo, [1.9, 0.42, 1.2], { at: [0, -1.15, 0] }),
      ball(goo, [0.6, 0.28, 0.6], { at: [-1.7, -1.25, 0.4] }),
      ball(goo, [0.5, 0.26, 0.5], { at: [1.8, -1.2, 0.4] }),
      sneaker('#ff4f9b', { at: [0.1, 0.15, 0.3], turn: [0, -10, 30], size: 1.05 }),
      ...[0.15, 0.75].map((x, i) =>
        tube(
          goo,
          [
            [x, -0.6 + i * 0.3, 0.5],
            [x - 0.1, -1.15, 0.5],
          ],
          [0.24, 0.3],
        ),
      ),
    ]),
  // The 78 degree turn lays the rings almost flat below the head. Their radii are 1.5 * 1.35 =
  // 2.025 and 1.5 * 0.95 = 1.425.
  shockwave: () =>
    group([
      ...[1.35, 0.95].map((size, i) =>
        ring(gloss(i ? '#ffffff' : '#ffb02e'), 1.5 * size, 0.17, { at: [0, -1.5, 0], turn: [78, 0, 0] }),
      ),
      group(
        [
          headOf({
            colour: '#ffcfa8',
            hat: 'space',
            hatColour: '#3a4a8a',
            face: { mood: 'angry', eyeSize: 1.2 },
          }),
        ],
        { turn: [0, -8, 0], at: [0, 0.2, 0] },
      ),
      ...[-0.6, 0.6].map((x) => flame({ at: [x, -0.65, 0.2], turn: [0, 0, 180], size: [0.95, 0.9, 0.9] })),
    ]),
  truck: () => monsterTruck('#8a3fd0', {}, { at: [0, -2, 0], turn: [4, -18, 4], size: 0.95 }),
  // The rings shrink by 0.3 and move back by 0.25 at each step, from radius 2 at z = 0 to 0.5 at z
  // = -1.25, which gives the look of a tunnel. A seventh colour would leave a radius of just 0.2,
  // about the ring's own thickness.
  warp: () =>
    group(
      [
        ...['#ff3d5e', '#ff9a1f', '#ffe02e', '#3fd06a', '#2f9bff', '#9a4dff'].map((colour, i) =>
          ring(gloss(colour), 2 - i * 0.3, 0.19, { at: [i * 0.12, i * 0.06, -i * 0.25] }),
        ),
        group([headOf({ ...heroes.rosa, face: { mood: 'dizzy' } })], {
          at: [0.25, 0.1, 0.3],
          turn: [0, 10, 32],
          size: 0.82,
        }),
      ],
      { turn: [0, -16, 0] },
    ),
};
