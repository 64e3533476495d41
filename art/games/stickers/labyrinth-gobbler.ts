import { headOf } from '../../figure/figure.ts';
import { fruit } from '../../props/food.ts';
import { humphTheHamster } from '../../props/humph.ts';
import { puffs } from '../../props/puffs.ts';
import { skittleGhost } from '../../props/skittleGhost.ts';
import { tornado } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, glow, gold } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const berry = (where: Placement) =>
  group([ball(glow('#ffd23f', 0.3), 0.42), ball('#3fae5a', [0.24, 0.1, 0.24], { at: [0, 0.4, 0] })], where);
const fur = {
  colour: felt('#fff0c4'),
  head: 'wide',
  ears: 'bear',
  innerEarColour: '#ffb8a8',
  hat: 'santa',
  hatColour: '#7a5af0',
  hatTrim: '#ffffff',
} as const;

export const stickers: Stickers = {
  ghostling: () =>
    group([
      skittleGhost('#b48cff', { mood: 'sly' }, { at: [-0.2, -1.5, 0], turn: [0, -14, -8], size: 1.1 }),
      berry({ at: [1.25, -0.95, 0.6], size: 1.1 }),
    ]),
  turbo: () =>
    group([
      humphTheHamster('run', { at: [0.3, -1.9, 0], turn: [0, 48, -4], size: 1.1 }),
      puffs('turbo', felt('#e6dcff'), [-0.8, -1.6, 0], [-2.1, -0.9, 0], 5),
    ]),
  chaser: () =>
    group([
      skittleGhost(
        '#ff7ac0',
        { mood: 'laugh', eyes: 'white' },
        { at: [0.5, -1.4, 0], turn: [0, 8, -22], size: 1.1 },
      ),
      ...[0.55, -0.15, -0.85].map((y, i) =>
        pill(gloss('#ffffff'), 0.13, 1.3 - i * 0.2, { at: [-1.35 + i * 0.12, y, 0], turn: [0, 0, 90] }),
      ),
    ]),
  bigspook: () =>
    group([
      skittleGhost(
        '#ff9a2f',
        { eyes: 'big', mouth: 'laugh', size: 0.78 },
        { at: [0, -1.9, 0], turn: [0, -12, 6], size: [1.75, 1.35, 1.5] },
      ),
    ]),
  pack: () =>
    group([
      skittleGhost('#8a5af0', { mood: 'sly' }, { at: [-1.1, -1.2, -0.4], turn: [0, 14, 10], size: 0.9 }),
      skittleGhost('#8a5af0', { mood: 'angry' }, { at: [1.1, -1.2, -0.4], turn: [0, -14, -10], size: 0.9 }),
      skittleGhost('#a57aff', { mood: 'laugh' }, { at: [0, -1.7, 0.5] }),
    ]),
  mega: () =>
    group([
      skittleGhost(
        '#ff2f3f',
        { mood: 'angry', eyes: 'white', mouth: 'teeth', size: 0.85 },
        { at: [-0.2, -2, 0], turn: [0, -4, -4], size: [2.3, 1.45, 1.5] },
      ),
      humphTheHamster('run', { at: [1.6, -2.2, 1.6], turn: [0, 30, 0], size: 0.42 }),
    ]),
  storm: () =>
    group(
      [
        tornado('#7a5aa8', { mood: 'angry', eyes: 'white', cheeks: false }),
        ...(
          [
            [-1.25, -0.5],
            [1.2, -0.75],
            [0.75, -1.55],
          ] as const
        ).map(([x, y]) => berry({ at: [x, y, 0.5] })),
      ],
      { turn: [0, 0, 8] },
    ),
  pellet: () => {
    const orb = group([ball(glow('#ffd83a', 0.3), 1.2)]);
    return group(
      [
        ...[0, 45, 90, 135, 180, 225, 270, 315].map((turn) =>
          group([pill(glow('#fff0a0', 0.5), 0.2, 0.75, { at: [0, 1.75, 0] })], { turn: [0, 0, turn] }),
        ),
        orb,
        face(orb, { mood: 'proud', size: 1.1 }),
      ],
      { turn: [0, -8, 10] },
    );
  },
  megamunch: () =>
    group(
      [
        headOf({
          ...fur,
          face: { mouth: 'none', eyes: 'smile', eyesCentre: [0, 0.34], size: 0.9, cheeks: false },
        }),
        ball('#8f1f3f', [0.82, 0.52, 0.3], { at: [0, -0.3, 0.82] }),
        ball('#ff7a8f', [0.46, 0.2, 0.2], { at: [0, -0.58, 1] }),
        ...[-0.17, 0.17].map((x) =>
          box('#ffffff', 0.3, 0.4, 0.16, { at: [x, 0.06, 1.12], edgeRadius: 0.07 }),
        ),
        berry({ at: [0.05, -0.3, 1.25], size: 0.7 }),
      ],
      { turn: [0, -14, -8] },
    ),
  wisp: () => {
    const fire = group([
      lathe(glow('#2fd8c8', 0.25), [
        [0, -1.3],
        [0.9, -1.1],
        [1.15, -0.4],
        [0.75, 0.5],
        [0.25, 1.3],
        [0, 1.7],
      ]),
    ]);
    return group(
      [
        fire,
        group(
          [
            lathe(glow('#2fd8c8', 0.25), [
              [0, -0.6],
              [0.4, -0.4],
              [0.25, 0.4],
              [0, 0.85],
            ]),
          ],
          { at: [0.95, 0.15, -0.1], turn: [0, 0, -14] },
        ),
        ball(glow('#d9fff6', 0.4), [0.62, 0.55, 0.2], { at: [0, -0.75, 0.88] }),
        face(fire, { mood: 'sly', eyesCentre: [0, -0.05], size: 0.95 }),
      ],
      { turn: [0, -8, 8] },
    );
  },
  cherry: () => group([fruit('cherry', { size: 1.4 })], { turn: [0, -12, 12] }),
  exit: () =>
    group(
      [
        ring(gold('#ffd02e'), 1.35, 0.34, { arc: 180, at: [0, 0.2, 0] }),
        ...[-1.35, 1.35].map((x) =>
          post(gold('#ffd02e'), 0.42, 0.34, 1.75, { at: [x, -1.45, 0], edgeRadius: 0.12 }),
        ),
        ball(glow('#fff3b8', 0.5), [1.05, 1.05, 0.1], { at: [0, 0.2, -0.1] }),
        box(glow('#fff3b8', 0.5), 2.1, 1.7, 0.18, { at: [0, -0.6, -0.1] }),
        ...[-1.95, 1.95].map((x) =>
          box(felt('#3a9d68'), 1, 1.9, 1, { at: [x, -0.55, -0.2], edgeRadius: 0.36 }),
        ),
      ],
      { turn: [0, -16, 4] },
    ),
};
