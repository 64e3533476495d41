import { figure } from '../../figure/figure.ts';
import { planet } from '../../props/outdoors.ts';
import { far } from '../../studio/bake.ts';
import { chance } from '../../studio/chance.ts';
import { face } from '../../studio/face.ts';
import { glow, gloss, lighter, matte } from '../../studio/paint.ts';
import { ball, group, lathe, pill, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const ANSWERS = ['#ff4b5c', '#2f9bff', '#ffc928', '#3fd07a'];
const cosmo = {
  hair: 'short',
  hairColour: '#7a3f22',
  hat: 'space',
  hatColour: '#f4f7ff',
  top: '#ffffff',
  sleeves: 'long',
  legs: '#ffffff',
  gloves: '#ff8a3d',
  shoes: '#ff8a3d',
  dress: 'belt',
  dressColour: '#ff8a3d',
} as const;
const stars = (wide: number, high: number) => {
  const any = chance('stars');
  return far(
    group(
      Array.from({ length: 80 }, () =>
        ball(glow(any.pick(['#ffffff', '#ffe9a8', '#bfe4ff']), 1), any(0.03, 0.1), {
          at: [any(-wide, wide), any(-3, high), -18],
        }),
      ),
    ),
  );
};
/** A rock on fire, its head to +x and its tail behind. */
const comet = (where: { at: Point; turn: Point; size: number }) => {
  const any = chance('comet');
  const head = group([ball(matte('#e8834a'), 1.15)]);
  return group(
    [
      group([head, face(head, { mood: 'happy', size: 1.05 })], { turn: [0, 50, 0] }),
      ...Array.from({ length: 7 }, () =>
        ball(matte('#c9663a'), [any(0.14, 0.3), any(0.14, 0.3), 0.1], {
          at: [any(-0.7, 0), any(-0.8, 0.8), 0.9],
        }),
      ),
      lathe(
        glow('#ff8a2f', 0.5),
        [
          [1.2, 0],
          [1.28, 0.6],
          [0.95, 2],
          [0.45, 3.6],
          [0, 5],
        ],
        { turn: [0, 0, 90], at: [0.1, 0, -0.15] },
      ),
      lathe(
        glow('#ffd23f', 0.7),
        [
          [0.8, 0.5],
          [0.85, 1],
          [0.55, 2],
          [0.2, 3],
          [0, 3.8],
        ],
        { turn: [0, 0, 90], at: [-0.1, 0.15, 0.45] },
      ),
    ],
    where,
  );
};
const worlds = (places: readonly Point[], size: number) =>
  places.map((at, i) =>
    group(
      [
        i % 2
          ? ball(gloss(ANSWERS[i] ?? ''), 1)
          : planet(ANSWERS[i] ?? '', lighter(ANSWERS[i] ?? '#ffffff', 0.6)),
      ],
      { at, size },
    ),
  );
const light = { rim: '#6fd0ff', sky: '#d8c8ff', ground: '#8a6fe0' };

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, at: [0.3, 2.4, 0], lens: 23.5 },
    light,
    halo: { at: [0.3, 0.4], colour: '#c95ae0', size: 0.6 },
    things: [
      stars(16, 12),
      ...worlds(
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
          ...cosmo,
          pose: 'ride',
          stance: { right: [1.3, 2.2, 0.4], left: [-0.9, 0.75, 0.7], lean: [0, 0, -6] },
          face: { mood: 'glad', look: [1, 0.5] },
        },
        { at: [-0.9, 1.35, 0.3], turn: [0, 36, 8], size: 1.14 },
      ),
    ],
  }),
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.2], colour: '#ff8a3d', size: 0.6 },
    things: [
      stars(10, 16),
      ...Array.from({ length: 9 }, (_, i) =>
        pill(glow(ANSWERS[i % 4] ?? '#ffffff', 0.55), 0.17 - i * 0.008, 3.1 - i * 0.19, {
          at: [0.5 + i * 0.12, -0.6 + i * 1.12, 0.4 - i * 0.6],
          turn: [0, 0, 90],
        }),
      ),
      ...worlds(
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
          ...cosmo,
          pose: 'climb',
          stance: { left: [-0.65, 2.5, 0.6], right: [0.8, 1.6, 0.6] },
          face: { mood: 'glad', look: [0.5, 1] },
        },
        { at: [0.35, 1.35, 1.2], turn: [0, -14, 4], size: 1.34 },
      ),
      comet({ at: [-1, -0.7, 2], turn: [0, 0, 24], size: 0.82 }),
    ],
  }),
};
