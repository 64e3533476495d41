import { boulder } from '../../props/boulder.ts';
import { robotClaw } from '../../props/robotClaw.ts';
import { helixTower } from '../../props/helix.ts';
import { rubberBall } from '../../props/rubberBall.ts';
import { heart, roundCorners, starOutline } from '../../props/shapes.ts';
import { sneaker } from '../../props/sneaker.ts';
import { flame, rocket, spring } from '../../props/things.ts';
import { balloon } from '../../props/treasures.ts';
import type { Face } from '../../studio/face.ts';
import { gloss, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const plop = (faceTraits: Face, where: Placement = {}) => rubberBall('#14b8a8', faceTraits, where);
const PINK = '#ff6fa8';

export const stickers: Stickers = {
  spring: () =>
    group(
      [
        post(gloss(PINK), 1.05, 0.95, 0.5, { at: [0, -2.1, 0], edgeRadius: 0.2 }),
        spring(metal('#e4eaf6'), 1.5, { at: [0, -1.7, 0], size: [1.9, 1, 1.9] }),
        plop({ mood: 'wow' }, { at: [0, 0.75, 0], size: 1.05 }),
      ],
      { turn: [0, -8, -10] },
    ),
  fireball: () =>
    group(
      [
        ...[-0.6, 0, 0.6].map((x) =>
          flame({ at: [x, -0.3, -0.5], size: [1.6, x ? 2.3 : 3, 1.2], turn: [0, 0, x * -22] }),
        ),
        plop({ mood: 'laugh' }),
      ],
      { turn: [0, 0, 12] },
    ),
  jelly: () => {
    const jelly = paint('#a35cff', { roughness: 0.1, lacquer: 1, glow: 0.12 });
    return group(
      [
        ball(jelly, [1.75, 0.95, 1.3], { at: [0, -1.15, 0] }),
        ball('#d9baff', [0.42, 0.14, 0.1], { at: [-0.8, -0.65, 0.98], turn: [0, 0, 26] }),
        plop({ mood: 'dizzy' }, { at: [0.1, 0.55, 0], size: [1.1, 0.9, 1] }),
      ],
      { turn: [0, 0, -6] },
    );
  },
  updraft: () =>
    group(
      [
        plop({ mood: 'scared' }, { at: [0, 0.85, 0.2] }),
        ...[-1, 0, 1].map((x) => {
          const line: Point[] = [
            [x * 0.9, -1.9, 0],
            [x * 0.9 + 0.3, -1.2, 0],
            [x * 1 - 0.2, -0.5, 0.2],
            [x * 1.2, 0.2 - (x ? 0 : 0.6), 0.3],
          ];
          return tube(gloss('#7fd4ff'), line, [0.14, 0.28, 0.26, 0.12]);
        }),
      ],
      { turn: [0, 0, 8] },
    ),
  balloons: () =>
    group([
      balloon('#ff4d5e', { at: [-0.85, 1.15, -0.2], turn: [0, 0, 16], size: 0.95 }),
      balloon('#ffd21f', { at: [0.85, 1.15, -0.2], turn: [0, 0, -16], size: 0.95 }),
      balloon('#4fd06a', { at: [0, 1.45, 0.3], size: 0.95 }),
      plop({ mood: 'sad', brows: 'cross' }, { at: [0, -1.1, 0.2], size: 0.95 }),
    ]),
  rocket: () =>
    group(
      [
        rocket(PINK, { at: [0, -0.55, -0.2], size: 1.1 }),
        plop({ mood: 'scared' }, { at: [0, 1.45, 0.2], size: 0.85 }),
      ],
      { turn: [0, -8, -22] },
    ),
  rebuild: () =>
    group([robotClaw('#ffb52e', { size: 1.05 }), plop({ mood: 'sad' }, { at: [0, -0.1, 0.1] })], {
      turn: [0, -12, 10],
    }),
  smashback: () =>
    group([
      slab(gloss('#ffd21f'), roundCorners(starOutline(9, 0.62), 0.08), 0.3, {
        at: [0, 0.1, -0.7],
        size: 1.85,
      }),
      ...[-1, 1].map((side) =>
        box(gloss(side > 0 ? PINK : '#ff9cc4'), 1.7, 0.7, 1.5, {
          at: [side * 1.5, 0.35, -0.2],
          turn: [10, 0, side * 24],
          edgeRadius: 0.16,
        }),
      ),
      plop({ mood: 'strain' }, { at: [0, -0.45, 0.5], size: 1.05 }),
    ]),
  meteor: () =>
    group(
      [
        flame({ at: [0, 0.2, -0.6], size: [2.9, 3, 1.4] }),
        boulder('#b5603a', { mood: 'laugh' }, { at: [0, -0.3, 0] }),
        plop({ mood: 'glad' }, { at: [0.2, 1, 0.9], size: 0.58 }),
      ],
      { turn: [0, 0, -32] },
    ),
  nudge: () =>
    group([
      heart(gloss('#ff5f9a'), { at: [-1.05, 0.1, 0.2], turn: [0, 0, -18], size: 0.85 }),
      plop({ mood: 'happy', lookDirection: [-1, 0] }, { at: [0.75, -0.1, 0], turn: [0, 0, -14] }),
    ]),
  kick: () =>
    group([
      sneaker('#ff3b4a', { at: [-0.9, -0.55, 0.4], turn: [0, -10, 34], size: 1.05 }),
      plop({ mood: 'wow' }, { at: [1.1, 0.95, 0], turn: [0, 0, -20], size: 0.85 }),
    ]),
  helix: () =>
    helixTower(3, [PINK, '#ffffff', '#ff9cc4'], 1.5, 1.9, { at: [0, 1.3, 0], turn: [24, 20, 6], size: 0.7 }),
};
