import { headOf } from '../../figure/figure.ts';
import { basketHoop } from '../../props/basketHoop.ts';
import { bird } from '../../props/bird.ts';
import { flowerpot } from '../../props/flowerpot.ts';
import { hand } from '../../props/hand.ts';
import { kiteBird } from '../../props/kiteBird.ts';
import { wheel } from '../../props/machines.ts';
import { heart } from '../../props/shapes.ts';
import { sweatband } from '../../props/sweatband.ts';
import { toyBall } from '../../props/things.ts';
import { bucket } from '../../props/tools.ts';
import { felt, gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const basketball = (where: Placement) => toyBall('basket', undefined, where);
const piano = (where: Placement) =>
  group(
    [
      box(gloss('#6a3a8a'), 3, 2.1, 1, { edgeRadius: 0.18 }),
      box(gloss('#7d4aa0'), 3.2, 0.34, 1.5, { at: [0, -0.25, 0.45], edgeRadius: 0.14 }),
      box('#ffffff', 2.7, 0.2, 0.6, { at: [0, -0.02, 0.82], edgeRadius: 0.06 }),
      ...[-1, -0.62, -0.1, 0.28, 0.66, 1.04].map((x) =>
        box('#1d1630', 0.18, 0.16, 0.4, { at: [x, 0.1, 0.75], edgeRadius: 0.05 }),
      ),
      ...[-1.3, 1.3].map((x) => post(gloss('#5a2f78'), 0.18, 0.24, 0.85, { at: [x, -1.15, 0.95] })),
    ],
    where,
  );

export const stickers: Stickers = {
  pigeons: () =>
    group([
      bird(
        '#8f9bb8',
        { headColour: '#6f7a9a', bellyColour: '#c7d0e4', wingDegrees: 34, face: { eyes: 'white' } },
        { at: [-0.75, 0.55, -0.3], turn: [0, 16, 10], size: 0.85 },
      ),
      bird(
        '#a9b3cc',
        { headColour: '#7f8bad', bellyColour: '#dfe6f4', wingDegrees: 10, face: { eyes: 'wide' } },
        { at: [0.75, -0.75, 0.5], turn: [0, -12, -10], size: 0.9 },
      ),
    ]),
  alleyoop: () =>
    group(
      [
        basketball({ turn: [10, 20, 12], size: 1.1 }),
        ...[-1, 1].flatMap((side) =>
          [0, 1, 2].map((i) =>
            ball(felt('#ffd83a'), [0.9 - i * 0.18, 0.27, 0.18], {
              at: [side * (1.7 - i * 0.16), 0.85 - i * 0.5, -0.2],
              turn: [0, 0, side * (42 - i * 24)],
            }),
          ),
        ),
      ],
      { turn: [0, 0, -6] },
    ),
  flowerpot: () => flowerpot({ at: [0.3, -0.6, 0], turn: [0, 0, -38], size: 2 }),
  mascot: () =>
    group([
      group(
        [
          headOf({
            colour: felt('#9a5f38'),
            head: 'wide',
            ears: 'bear',
            innerEarColour: '#e8b88a',
            snout: 'bear',
            snoutColour: '#f6dfc2',
            hat: 'cap',
            hatColour: '#2f7bff',
            hatTrim: '#ffffff',
            face: { mood: 'strain', eyes: 'dots' },
          }),
        ],
        { at: [-0.6, 0.45, 0], turn: [0, 10, 8], size: 0.95 },
      ),
      basketball({ at: [1.3, -1.3, 0.3], size: 0.85 }),
      hand(felt('#9a5f38'), undefined, { at: [0.75, -0.55, 1.1], turn: [0, 0, -128], size: 0.62 }),
    ]),
  dumpster: () =>
    group(
      [
        box(gloss('#2f9a6a'), 3, 1.7, 1.7, { at: [0, -0.1, 0], edgeRadius: 0.2 }),
        ...[-0.9, 0, 0.9].map((x) =>
          box(gloss('#27855a'), 0.24, 1.5, 0.2, { at: [x, -0.1, 0.85], edgeRadius: 0.08 }),
        ),
        box(gloss('#3a4660'), 3.2, 0.3, 1.9, { at: [0, 1.05, -0.15], turn: [-14, 0, 0], edgeRadius: 0.12 }),
        ...[-1, 1].map((x) => wheel(0.42, 0.3, '#ffd23f', { at: [x, -1.25, 0.6], turn: [0, 90, 0] })),
        ball('#ffd21f', [0.5, 0.2, 0.3], { at: [0.6, 0.92, 0.9], turn: [0, 0, -20] }),
      ],
      { turn: [14, -26, 8] },
    ),
  scaffold: () =>
    group([
      basketHoop(undefined, { at: [0, 0.2, -0.9], size: 0.95 }),
      group(
        [
          box(gloss('#ffc21f'), 3.7, 0.46, 1.2, { at: [0, -1, 0], edgeRadius: 0.16 }),
          ...[-1.6, 1.6].map((x) => pill(metal('#c9d2e4'), 0.15, 3.4, { at: [x, 0.5, 0] })),
          bucket('#2f8bff', '#ffffff', { at: [0.1, -0.15, 0.2], size: 0.9 }),
        ],
        { at: [0, -0.1, 0.9], turn: [6, -8, -5] },
      ),
    ]),
  piano: () => piano({ turn: [16, -24, -22] }),
  movers: () =>
    group([
      piano({ at: [0, 1.25, 0], turn: [4, -8, -5], size: 0.88 }),
      group([headOf({ colour: '#e0a07a', hair: 'short', hairColour: '#3b2a22', face: { mood: 'strain' } })], {
        at: [0, -0.95, 0],
        size: 0.92,
      }),
      ...[-1, 1].map((side) =>
        hand('#ffb52e', '#2f6fa8', { at: [side * 1.45, -0.55, 0.5], turn: [0, 0, side * -4], size: 0.5 }),
      ),
    ]),
  buzzer: () =>
    group(
      [
        post(gloss('#ff3d4f'), 0.62, 0.62, 1.9, { at: [0, -2, 0], edgeRadius: 0.24 }),
        post(metal('#dbe3f2'), 0.3, 0.26, 0.5, { at: [0, -0.2, 0] }),
        lathe(
          gloss('#ffffff'),
          [
            [0.2, 0],
            [0.26, 0.6],
            [0.5, 1.2],
            [1, 1.75],
            [0.88, 1.75],
            [0, 1],
          ],
          { at: [-0.3, 0.45, 0], turn: [0, 0, -78] },
        ),
        ...[0.95, 1.55].map((reach) =>
          ring(gloss('#ffd21f'), reach, 0.16, { arc: 80, at: [1.25, 0.75, 0], turn: [0, 0, -28] }),
        ),
      ],
      { turn: [0, -12, 14] },
    ),
  cheer: () =>
    group([
      heart(gloss('#ff6fa8'), { at: [-0.35, -0.35, 0], size: 1.25, turn: [0, -8, -10] }),
      basketball({ at: [0.95, 0.95, 0.6], size: 0.8 }),
    ]),
  heckler: () => {
    const paper = group([
      box(matte('#f6f1e4'), 1.6, 2.2, 0.16, { at: [-0.78, 0, 0], turn: [0, 20, 0], edgeRadius: 0.07 }),
      box(matte('#f6f1e4'), 1.6, 2.2, 0.16, { at: [0.78, 0, 0], turn: [0, -20, 0], edgeRadius: 0.07 }),
    ]);
    return group(
      [
        group(
          [
            headOf({
              hair: 'short',
              hairColour: '#5a3a2a',
              hat: 'fedora',
              hatColour: '#5a6a8a',
              face: { mood: 'calm', eyes: 'sleepy' },
            }),
          ],
          { at: [0, 0.85, -0.5] },
        ),
        group(
          [
            paper,
            ...[-0.78, 0.78].flatMap((x) =>
              [0.4, 0, -0.4].map((y) =>
                box('#8a90a8', 1, 0.15, 0.08, {
                  at: [x, y - 0.1, 0.14],
                  turn: [0, x < 0 ? 20 : -20, 0],
                  edgeRadius: 0.03,
                }),
              ),
            ),
            ...[-0.78, 0.78].map((x) =>
              box('#4a5270', 1.1, 0.26, 0.08, {
                at: [x, 0.72, 0.14],
                turn: [0, x < 0 ? 20 : -20, 0],
                edgeRadius: 0.03,
              }),
            ),
          ],
          { at: [0, -0.85, 0.6] },
        ),
      ],
      { turn: [0, -8, 6] },
    );
  },
  kitetally: () =>
    group([
      group([kiteBird('#9a3fd0', { wingDegrees: 34, face: { mood: 'glad' } }), sweatband()], {
        at: [0, 0.6, 0],
        turn: [0, -14, -6],
      }),
      basketball({ at: [0.15, -1.05, 0.6], size: 0.85 }),
    ]),
};
