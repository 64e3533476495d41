import { headOf } from '../../figure/figure.ts';
import { wings } from '../../figure/tails.ts';
import { bird } from '../../props/bird.ts';
import { hand } from '../../props/hand.ts';
import { openBook } from '../../props/openBook.ts';
import { heart, plus, star } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { wand } from '../../props/tools.ts';
import { chest } from '../../props/treasures.ts';
import { trollFoot } from '../../props/trollFoot.ts';
import { rainbow } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, group, pill, type Point, post, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const eagle = (claws: boolean, flap = 20) =>
  bird('#8a5230', {
    headColour: '#fff6e8',
    beakColour: '#ffb52e',
    hasClaws: claws,
    wingDegrees: flap,
    face: { brows: 'cross', eyeSize: 1.2 },
  });
const teeth = (width: number, count: number, at: Point, up: 1 | -1) =>
  group(
    Array.from({ length: count }, (_, i) =>
      post('#ffffff', 0.13, 0.03, 0.34, {
        at: [(i / (count - 1) - 0.5) * width, 0, 0],
        turn: [up > 0 ? 0 : 180, 0, 0],
      }),
    ),
    { at },
  );

export const stickers: Stickers = {
  rainbow: () =>
    group([
      rainbow(undefined, { at: [0, -1, 0], turn: [0, 0, 6], size: 1.15 }),
      group([headOf({ ...heroes.nim, face: { mood: 'laugh' } })], {
        at: [0.1, 0.35, 0.7],
        turn: [0, -10, -8],
        size: 0.95,
      }),
    ]),
  eagle: () => group([eagle(true, 26)], { turn: [0, -12, 10] }),
  fairy: () =>
    group([
      group([wings('fairy', '#b8f4ff')], { at: [0, -1.5, 0.2], size: 1.25 }),
      group(
        [
          headOf({
            colour: heroes.nim.colour,
            hair: 'bun',
            hairColour: '#ff8fc4',
            hat: 'crown',
            hatColour: gold(),
            face: { mood: 'happy' },
          }),
        ],
        { turn: [0, 8, 6] },
      ),
      wand('#ff4f9b', { at: [1.35, -0.2, 0.9], turn: [0, 0, -24], size: 0.95 }),
    ]),
  trollfoot: () => group([trollFoot('#5fae3c', { turn: [0, -24, 8] })]),
  dragon: () =>
    group([
      group(
        [
          headOf({
            colour: felt('#ff5a3c'),
            ears: 'horns',
            innerEarColour: '#ffe08a',
            snout: 'cow',
            snoutColour: '#ff8a5a',
            face: { mood: 'angry', eyes: 'white', mouth: 'none' },
          }),
        ],
        { at: [0.5, 0.6, 0], turn: [4, -26, 8] },
      ),
      flame({ at: [-0.5, -0.1, 1], turn: [0, 0, 122], size: [1.5, 2.3, 1] }),
    ]),
  reaper: () => {
    const hood = group([
      ball(matte('#3d2f73'), [1.1, 1.2, 1]),
      post(matte('#3d2f73'), 0.7, 0.1, 0.9, { at: [0, 0.8, -0.2], turn: [-16, 0, 12] }),
    ]);
    const skull = group([ball('#f7f1ff', [0.78, 0.82, 0.6])]);
    return group([
      hood,
      group([skull, face(skull, { mood: 'sly', eyes: 'big', size: 0.85, cheeks: false })], {
        at: [0, -0.1, 0.66],
      }),
      pill(matte('#a8713f'), 0.15, 3.8, { at: [1.5, -0.2, 0.7], turn: [0, 0, -14] }),
      tube(
        metal('#dfe8ff'),
        [
          [1.95, 1.6, 0.7],
          [0.9, 2.05, 0.7],
          [-0.3, 1.75, 0.7],
          [-0.9, 1.05, 0.7],
        ],
        [0.3, 0.34, 0.26, 0.06],
        { flat: 0.4 },
      ),
    ]);
  },
  spellbook: () =>
    group([
      openBook(
        '#7a3ff2',
        { left: star(gold(), { size: 0.55 }), right: plus(gloss('#35c96a'), { size: 0.62 }) },
        { turn: [-14, 0, -10] },
      ),
    ]),
  mimic: () => {
    const lid = group([chest(0.55, '#a9602f')]);
    return group(
      [
        lid,
        teeth(1.2, 5, [0, 0.8, 0.5], 1),
        ...[-0.36, 0.36].flatMap((x) => [
          ball('#ffffff', [0.26, 0.3, 0.18], { at: [x, 1.55, 0.25] }),
          ball('#1d1230', 0.13, { at: [x, 1.5, 0.42] }),
        ]),
        tube(
          gloss('#ff4f7b'),
          [
            [0, 0.8, 0.3],
            [0.1, 0.75, 0.85],
            [0.16, 0.25, 0.95],
          ],
          [0.28, 0.3, 0.26],
          { flat: 0.5 },
        ),
      ],
      { turn: [6, -18, -8], size: 1.5 },
    );
  },
  giant: () =>
    group([
      hand(felt('#ffbf94'), matte('#7a3ff2'), { turn: [0, -14, 128], size: 1.05, at: [-0.65, 0.85, 0] }),
      group([headOf({ ...heroes.nim, face: { mood: 'scared' } })], {
        at: [0.75, -1.25, 0.6],
        turn: [0, 0, -62],
        size: 0.82,
      }),
    ]),
  catch: () =>
    group([
      group([eagle(false, 34)], { at: [0, 1.25, -0.2] }),
      group([headOf({ ...heroes.nim, face: { mood: 'wow' } })], {
        at: [0.05, -1.1, 0.5],
        turn: [0, 0, 12],
        size: 0.95,
      }),
    ]),
  cheer: () =>
    group([
      heart(gloss('#ff4f9b'), { at: [0, -0.85, 0], turn: [0, -10, 6], size: 1.15 }),
      group([headOf({ ...heroes.nim, face: { mood: 'laugh' } })], {
        at: [0, 0.75, 0.2],
        turn: [0, 0, -8],
        size: 0.72,
      }),
    ]),
  heckle: () =>
    group(
      [
        ball(felt('#6fc048'), [0.95, 1.35, 0.5], { at: [0, -0.55, 0] }),
        ball(matte('#b8e88a'), [0.6, 0.5, 0.2], { at: [-0.05, 0.15, 0.38] }),
        ball(matte('#b8e88a'), [0.42, 0.36, 0.2], { at: [0.05, -1.25, 0.34] }),
        ...(
          [
            [-0.82, 1.12, 0.46],
            [-0.12, 1.38, 0.32],
            [0.4, 1.22, 0.28],
            [0.8, 0.9, 0.25],
            [1.08, 0.5, 0.22],
          ] as const
        ).flatMap(([x, y, size]) => [
          ball(felt('#6fc048'), size, { at: [x, y, 0.1] }),
          ball(matte('#b8e88a'), [size * 0.6, size * 0.6, 0.12], { at: [x, y, 0.1 + size * 0.85] }),
        ]),
      ],
      { turn: [0, -10, -18] },
    ),
};
