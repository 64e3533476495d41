import { figure, headOf } from '../../figure/figure.ts';
import { parachute } from '../../props/aircraft.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { levelArrows } from '../../props/signs.ts';
import { arrow, plus } from '../../props/shapes.ts';
import { crate } from '../../props/things.ts';
import { portal } from '../../props/tools.ts';
import { trophy } from '../../props/treasures.ts';
import { face, type Mood } from '../../studio/face.ts';
import { gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const bram = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.bram, face: { mood, mouth: 'none' } })], where);
const alive = (mood: Mood, where: Placement = {}) => {
  const wood = crate('#e0a45a');
  return group(
    [group([wood, face(wood, { mood, eyesCentre: [0, 0.58], size: 0.5 })], { at: [0, -0.5, 0] })],
    where,
  );
};

export const stickers: Stickers = {
  punch: () =>
    group([
      alive('sly', { at: [-1, -0.7, -0.2], turn: [0, 18, 0], size: 1.65 }),
      boxingGlove('#ff8a1f', 1.5, { at: [1.1, 0.75, 0.5], turn: [0, -20, 30], size: 0.9 }),
    ]),
  slowfall: () =>
    group(
      [
        parachute('#2f7fd0', '#ffd21f', { at: [0, -0.15, 0] }),
        bram('happy', { at: [0, -1, 0.3], size: 0.78 }),
      ],
      { turn: [0, -6, 10] },
    ),
  down1: () =>
    group([
      alive('sad', { at: [-0.4, -0.4, 0], turn: [0, -16, 16], size: 2 }),
      arrow(gloss('#ff2f4a'), { at: [1.35, 0.5, 0.6], turn: [0, 0, 180], size: 0.95 }),
    ]),
  up1: () =>
    group([
      alive('glad', { at: [-0.4, -0.5, 0], turn: [0, 16, -12], size: 1.95 }),
      arrow(gloss('#ff8a1f'), { at: [1.3, 0.75, 0.6], size: 1.05 }),
    ]),
  save: () =>
    group([
      pill(matte('#4a5878'), 0.13, 1.4, { at: [0.1, 2.9, -0.6] }),
      box(gloss('#ffc21f'), 0.9, 0.6, 0.6, { at: [0.1, 2.2, -0.6], edgeRadius: 0.2 }),
      tube(
        gloss('#ffc21f'),
        [
          [0.1, 2, -0.6],
          [0.15, 1.5, -0.6],
          [0.75, 1.1, -0.6],
          [0.45, 0.5, -0.6],
          [-0.25, 0.6, -0.6],
        ],
        [0.24, 0.27, 0.28, 0.26, 0.14],
      ),
      figure(
        { ...heroes.bram, pose: 'fall', face: { mood: 'glad', mouth: 'none' } },
        { at: [0, -2.2, 0], turn: [0, -14, 8], size: 0.92 },
      ),
    ]),
  up10: () =>
    group(
      [
        portal('#2fd06a', { size: 1.75, at: [0, 0.2, -0.3] }),
        bram('happy', { at: [0.1, 0.55, 0.5], turn: [-8, 0, 8], size: 0.85 }),
        levelArrows('up', ['#ffd21f', '#ffd21f', '#ffd21f'], { at: [0, -1.35, 0.9], size: 0.5 }),
      ],
      { turn: [0, 14, -8] },
    ),
  down10: () =>
    group(
      [
        portal('#8a3ff2', { size: 1.75, at: [0, 0, -0.3] }),
        alive('dizzy', { at: [0.1, 0.1, 0.6], turn: [10, 24, 28], size: 1.1 }),
      ],
      { turn: [0, -16, 10] },
    ),
  bigpunch: () =>
    group([
      boxingGlove('#ff3d4f', 0, { at: [-0.65, 0.2, 0], size: 1.7, turn: [0, -8, 6] }),
      ball(gloss('#d82a3f'), [0.95, 0.5, 0.5], { at: [-0.45, -0.5, 1.15], turn: [0, 0, 10] }),
      alive('dizzy', { at: [1.85, -0.35, 0.2], turn: [0, 0, 24], size: 1.35 }),
    ]),
  reset: () =>
    group([
      alive('dizzy', { at: [-1.1, -1, 0.2], turn: [0, 8, 8], size: 1.25 }),
      alive('wow', { at: [-0.35, 0.2, 0], turn: [0, -8, -24], size: 1.25 }),
      alive('scared', { at: [0.85, 1, 0.2], turn: [0, 8, -52], size: 1.25 }),
    ]),
  winminus: () =>
    group([
      alive('sad', { at: [-0.55, -0.7, -0.2], turn: [0, 10, -24], size: 1.15 }),
      trophy(gold(), { at: [0.75, 0.75, 0.5], turn: [0, 0, -62], size: 1.15 }),
      arrow(gloss('#ff2f4a'), { at: [1.45, -0.95, 0.6], turn: [0, 0, 180], size: 0.85 }),
    ]),
  winplus: () =>
    group(
      [
        alive('laugh', { at: [0, -1.05, 0], size: 1.15 }),
        trophy(gold(), { at: [0, 0.55, 0], size: 1.3 }),
        plus(gloss('#35c96a'), { at: [1.25, -0.1, 0.9], size: 0.7 }),
      ],
      { turn: [4, -12, 4] },
    ),
};
