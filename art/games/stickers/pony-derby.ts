import { wings } from '../../figure/tails.ts';
import { pony, type PonyTraits } from '../../props/pony.ts';
import { puffs } from '../../props/puffs.ts';
import { fruit } from '../../props/food.ts';
import { star } from '../../props/shapes.ts';
import { wreath } from '../../props/wreath.ts';
import type { Mood } from '../../studio/face.ts';
import { felt, gold, metal } from '../../studio/paint.ts';
import { group, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const horse = (
  coat: string,
  mane: string,
  cloth: string,
  mood: Mood,
  where: Placement,
  stride = 1,
  more: Partial<PonyTraits> = {},
) =>
  group(
    [
      pony(
        {
          coatColour: coat,
          maneColour: mane,
          saddleColour: cloth,
          face: { mood },
          legStretch: stride,
          ...more,
        },
        { at: [0, -2, 0] },
      ),
    ],
    where,
  );
const clover = (mood: Mood, where: Placement, stride = 1) =>
  horse('#fff0d0', '#ff6fb0', '#2f8a5a', mood, where, stride);

export const stickers: Stickers = {
  trot: () =>
    group(
      [
        ring(metal('#c9d2e4'), 1.25, 0.42, { arc: 290, turn: [0, 0, -55], size: [0.95, 1.1, 1] }),
        ...[-0.95, -0.45, 0.45, 0.95].map((x) =>
          star(gold(), { at: [x * 1.22, Math.abs(x) > 0.7 ? 0.2 : 1.15, 0.4], size: 0.27 }),
        ),
      ],
      { turn: [0, -18, 12] },
    ),
  gallop: () => clover('glad', { turn: [4, -26, 6] }),
  sprint: () =>
    group([
      horse('#8f9fc4', '#ffffff', '#ff7a3a', 'wow', { at: [-0.5, 0, 0], turn: [4, -20, 8] }, -0.7),
      fruit('carrot', { at: [2.35, 1.35, 0.8], turn: [0, 0, 60], size: 0.85 }),
    ]),
  charge: () =>
    group([
      clover('strain', { at: [-0.6, 0.6, -0.8], turn: [4, -24, 4] }),
      horse('#8a5a44', '#ffd23f', '#6a4bd8', 'strain', { at: [0.6, -0.7, 0.8], turn: [4, -24, 4] }, -0.7),
    ]),
  stampede: () =>
    group([
      horse('#d9607a', '#fff0d0', '#ff4f7a', 'laugh', { at: [0.3, 0.2, 0], turn: [4, -24, -4] }),
      puffs('stampede', felt('#ff9ab8'), [0.8, -2, 0.5], [-2.7, -1, 0.5], 8),
    ]),
  pegasus: () =>
    group([
      clover('proud', { turn: [0, -22, 18] }),
      group([wings('angel', '#ffffff')], { at: [-0.35, -0.9, 0.9], turn: [0, -24, 14], size: [1, 1.35, 1] }),
    ]),
  victory: () =>
    group([
      wreath({ size: 1.5, at: [0, 0.2, -0.2] }),
      clover('love', { at: [0, 0.3, 0.6], turn: [4, -30, 0], size: 0.62 }),
    ]),
};
