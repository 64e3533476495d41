import { headOf } from '../../figure/figure.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss } from '../../studio/paint.ts';
import { ball, box, group } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  steal: () => {
    const loot = group([box(gloss('#2f6dff'), 1.9, 1.35, 1.2, { edgeRadius: 0.3 })]);
    return group([
      headOf({
        ...heroes.ollie,
        head: 'round',
        hat: 'beanie',
        hatColour: '#2b2440',
        hatTrim: '#ff4d5a',
        wears: 'mask',
        wearsColour: '#2b2440',
        face: { mood: 'sly', eyes: 'white', lookDirection: [0.6, -0.6] },
      }),
      group([loot, face(loot, { mood: 'scared', size: 0.85 })], { at: [0.15, -1.35, 0.9], turn: [0, 0, -8] }),
      ...[-1.05, 1.35].map((x) => ball(felt('#a86c40'), [0.36, 0.44, 0.4], { at: [x, -1.25, 1.4] })),
    ]);
  },
};
