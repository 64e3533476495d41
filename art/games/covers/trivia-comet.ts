/*
 * Composes a space cover in a wide and a tall layout with the same lighting, a field of stars and
 * four planets. The planets and the rungs of the tall layout take their colours from one palette,
 * so both show the same set of four. The wide layout has the hero riding the comet, the tall one
 * has him climbing, with the comet smaller in front.
 */
import { figure } from '../../figure/figure.ts';
import { comet } from '../../props/comet.ts';
import { planet } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, glow, lighter } from '../../studio/paint.ts';
import { ball, group, pill, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The order matters: planets pick their colour by position in the list, and the glowing rungs
 * cycle through it.
 */
const ANSWERS = ['#ff4b5c', '#2f9bff', '#ffc928', '#3fd07a'];
/**
 * All stars lie in one plane at z = -18, behind everything else, and cast no shadow. Each one
 * draws colour, radius, x and then y from the same generator, so the order of these calls decides
 * the pattern.
 */
export const starrySky = (width: number, height: number) => {
  const random = createRandom('stars');
  return withoutShadow(
    group(
      Array.from({ length: 80 }, () =>
        ball(glow(random.pick(['#ffffff', '#ffe9a8', '#bfe4ff']), 1), random(0.03, 0.1), {
          at: [random(-width, width), random(-3, height), -18],
        }),
      ),
    ),
  );
};
/**
 * Planets at even positions are built with planet() and a second, lighter tone of their colour,
 * and those at odd positions are plain glossy balls. Pass at most four positions, since a fifth
 * has no palette entry.
 */
export const answerPlanets = (positions: readonly Point[], size: number) =>
  positions.map((at, i) =>
    group(
      [
        i % 2
          ? ball(gloss(ANSWERS[i] ?? ''), 1)
          : planet(ANSWERS[i] ?? '', lighter(ANSWERS[i] ?? '#ffffff', 0.6)),
      ],
      { at, size },
    ),
  );
export const light = { rim: '#6fd0ff', sky: '#d8c8ff', ground: '#8a6fe0' };

export const cover: Cover = {
  // The four planets form an arc on the right, from top to bottom. Comet and rider are separate
  // objects with their own turns, so both need adjusting together.
  landscape: () => ({
    view: { ...WIDE, at: [0.3, 2.4, 0], lens: 23.5 },
    light,
    halo: { at: [0.3, 0.4], colour: '#c95ae0', size: 0.6 },
    things: [
      starrySky(16, 12),
      ...answerPlanets(
        [
          [2.7, 4.5, -3],
          [5.1, 3.2, -2.4],
          [5, 0.6, -2],
          [2.9, -0.4, -3],
        ],
        0.82,
      ),
      comet({ at: [-0.1, 0.5, 0.4], turn: [0, -8, 14], size: 1.1 }),
      figure(
        {
          ...heroes.cosmo,
          pose: 'ride',
          stance: { rightHand: [1.3, 2.2, 0.4], leftHand: [-0.9, 0.75, 0.7], bodyTurn: [0, 0, -6] },
          face: { mood: 'glad', lookDirection: [1, 0.5] },
        },
        { at: [-0.9, 1.35, 0.3], turn: [0, 36, 8], size: 1.14 },
      ),
    ],
  }),
  // Nine pills laid on their sides form a ladder that seems to recede, because each is higher,
  // further back, thinner and shorter. The first is 3.1 long at y = -0.6, and the ninth is 1.58
  // long at y = 8.36 and z = -4.4. The colours repeat after four, so the ninth rung has the first
  // colour again.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.2], colour: '#ff8a3d', size: 0.6 },
    things: [
      starrySky(10, 16),
      ...Array.from({ length: 9 }, (_, i) =>
        pill(glow(ANSWERS[i % 4] ?? '#ffffff', 0.55), 0.17 - i * 0.008, 3.1 - i * 0.19, {
          at: [0.5 + i * 0.12, -0.6 + i * 1.12, 0.4 - i * 0.6],
          turn: [0, 0, 90],
        }),
      ),
      ...answerPlanets(
        [
          [-2.4, 6.7, -3],
          [2.9, 5, -4],
          [-2.7, 3.3, -3],
          [2.6, 0.9, -2],
        ],
        0.62,
      ),
      figure(
        {
          ...heroes.cosmo,
          pose: 'climb',
          stance: { leftHand: [-0.65, 2.5, 0.6], rightHand: [0.8, 1.6, 0.6] },
          face: { mood: 'glad', lookDirection: [0.5, 1] },
        },
        { at: [0.45, 2, 1.2], turn: [0, -14, 4], size: 1.26 },
      ),
      comet({ at: [-1.15, 0.1, 2], turn: [0, 0, 24], size: 0.72 }),
    ],
  }),
};
