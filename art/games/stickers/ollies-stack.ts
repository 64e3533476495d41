import { hat } from '../../figure/hats.ts';
import { dynamite } from '../../props/dynamite.ts';
import { hoop, swimRing } from '../../props/hoop.ts';
import { heart, plus, starOutline } from '../../props/shapes.ts';
import { flame, hammer, rocket } from '../../props/things.ts';
import { bomb } from '../../props/treasures.ts';
import { face, type Mood } from '../../studio/face.ts';
import { glow, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, slab, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/** A beach block with a face that shows its mood. */
const block = (colour: string, mood: Mood, where: Placement) => {
  const toy = group([box(gloss(colour), 2.2, 1.3, 1.4, { edgeRadius: 0.3 })]);
  return group([toy, face(toy, { mood, size: 0.8 })], where);
};

export const stickers: Stickers = {
  hammer: () =>
    group([
      slab(glow('#ffe04a', 0.5), starOutline(8, 0.62), 0.3, { at: [-0.95, -0.15, -0.7], size: 1.15 }),
      block('#2f7df6', 'dizzy', { at: [-1.1, -1.15, 0], turn: [0, 12, 9] }),
      hammer('#ff2f55', { at: [0.45, 0.6, 0.5], turn: [0, 14, 42], size: 1.5 }),
    ]),
  tnt: () =>
    group([dynamite(3), swimRing('#2fb6ff', { at: [0, -0.35, 0], size: 1.55, turn: [8, 0, 0] })], {
      turn: [10, -14, 12],
    }),
  rocket: () =>
    group([
      rocket('#ff8a1f', { at: [0.15, 0.5, 0], turn: [0, -10, -24], size: 1.15 }),
      hoop(gloss('#38bdf8'), 0.95, 0.34, { at: [-0.7, -1.65, 0], turn: [14, 0, 0] }),
      ball('#ffffff', [0.9, 0.12, 0.9], { at: [-0.7, -1.65, 0], turn: [14, 0, 0] }),
    ]),
  meteor: () => {
    const rock = group([ball(matte('#7a3f2a'), [1, 0.94, 0.95])]);
    return group(
      [
        ...[-0.55, 0, 0.55].map((x) =>
          flame({ at: [x, -0.2, -0.5], size: [1.5, x ? 2.3 : 3, 1.2], turn: [0, 0, x * -22] }),
        ),
        rock,
        face(rock, { mood: 'angry', eyes: 'white', ink: '#2a0f08', size: 1.05 }),
      ],
      { turn: [0, 0, -38] },
    );
  },
  nuke: () => {
    const toy = group([ball(gloss('#3a3158'), 0.92)]);
    return group(
      [
        bomb('#3a3158'),
        face(toy, { mood: 'sly', eyes: 'white', eyesCentre: [0, -0.12] }),
        group([hat('straw', '#ffdf8a', '#ff4d5a')], { at: [-0.12, 0.18, 0], turn: [0, 0, 14], size: 0.92 }),
      ],
      { turn: [0, -8, -8] },
    );
  },
  heal: () =>
    group([heart(gloss('#35c96a')), plus('#ffffff', { at: [0, 0.05, 0.4], size: 0.4 })], {
      turn: [0, -14, -8],
    }),
};
