import { headOf } from '../../figure/figure.ts';
import { helicopter, jetPlane, parachute } from '../../props/aircraft.ts';
import { toyTank } from '../../props/armour.ts';
import { hand } from '../../props/hand.ts';
import { sofa } from '../../props/sofa.ts';
import { potHelmet } from '../../props/soldier.ts';
import { flame } from '../../props/things.ts';
import { zombie } from '../../props/zombie.ts';
import type { Face, Mood } from '../../studio/face.ts';
import { gloss, matte, metal, skin } from '../../studio/paint.ts';
import { ball, box, group, pill, type Placement, ring } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const undead = (faceTraits: Face, where: Placement = {}, isWide = false) =>
  group(
    [
      headOf({
        colour: skin('#86d24e'),
        head: isWide ? 'wide' : 'loaf',
        hair: 'mohawk',
        hairColour: '#d04a7a',
        face: { eyes: 'wide', mouth: 'teeth', cheeks: false, ...faceTraits },
      }),
    ],
    where,
  );
const soldier = (mood: Mood, where: Placement = {}) =>
  group([headOf({ face: { mood } }), group([potHelmet], { at: [0, -2.02, -0.1], turn: [-6, 0, 0] })], where);

const mop = { hair: 'mohawk', hairColour: '#d04a7a' } as const;

export const stickers: Stickers = {
  shambler: () =>
    zombie(
      { ...mop, body: 'slim', dress: 'scarf', dressColour: '#a04dff' },
      { at: [0, -1.7, 0], turn: [0, -30, 6], size: [1, 1.12, 1] },
    ),
  airstrike: () =>
    group([
      jetPlane('#5f9a4a', { at: [0, 0.75, 0], turn: [20, -24, 10], size: 0.95 }),
      group([ball(gloss('#ff4b4b'), [0.4, 0.72, 0.4]), flame({ at: [0, 0.45, -0.1], size: [1, 1.1, 0.8] })], {
        at: [0.2, -1.25, 0.5],
        turn: [0, 0, -22],
      }),
    ]),
  sprinter: () =>
    zombie(
      {
        ...mop,
        topColour: matte('#ff7a2f'),
        pose: 'run',
        stance: { bodyTurn: [16, 0, 0], headTurn: [-14, 0, 0] },
        face: { mood: 'angry', eyes: 'white' },
      },
      { at: [0, -1.7, 0], turn: [0, 42, -6] },
    ),
  brute: () =>
    zombie(
      {
        ...mop,
        body: 'round',
        topColour: matte('#a04dff'),
        dress: 'tie',
        dressColour: '#ffd21f',
        wears: 'bandana',
        wearsColour: '#f4efe0',
        stance: { leftHand: [-1.25, 1.6, 0.9], rightHand: [1.25, 1.6, 0.9] },
        face: { mouth: 'flat' },
      },
      { at: [0, -1.6, 0], turn: [0, -12, 5], size: [1.2, 1, 1.1] },
    ),
  horde: () =>
    group([
      undead({}, { at: [-1.15, 0.3, -0.3], turn: [0, 12, 12], size: 0.82 }),
      undead({ mood: 'angry' }, { at: [1.15, 0.35, -0.3], turn: [0, -12, -12], size: 0.82 }),
      undead({ eyes: 'one' }, { at: [0, -0.35, 0.5] }),
      ring(matte('#f4efe0'), 0.86, 0.12, { at: [0, 0.22, 0.5], turn: [84, 0, 0], size: [1.02, 0.8, 1.6] }),
    ]),
  armored: () =>
    group(
      [
        headOf({
          colour: skin('#86d24e'),
          head: 'wide',
          hat: 'hard',
          hatColour: metal('#aab6d0'),
          face: { eyes: 'wide', mouth: 'teeth', cheeks: false, eyesCentre: [0, -0.12] },
        }),
        box(metal('#aab6d0'), 0.34, 0.9, 0.5, { at: [-1.12, -0.1, 0.2], edgeRadius: 0.14 }),
        box(metal('#aab6d0'), 0.34, 0.9, 0.5, { at: [1.12, -0.1, 0.2], edgeRadius: 0.14 }),
      ],
      { turn: [0, -16, 8] },
    ),
  giant: () =>
    group([
      hand(skin('#7fc94a'), matte('#5a3f8a'), { at: [0, 1.1, -0.3], turn: [0, 0, 184], size: 1.05 }),
      sofa({ at: [0.1, -2.3, 0.5], turn: [4, -14, -14], size: 0.72 }),
    ]),
  gunship: () =>
    group(
      [
        helicopter('#5f8a4a', { size: 1 }),
        ...[0, 0.5].map((x) =>
          pill(gloss('#ff4b4b'), 0.2, 0.95, { at: [x + 0.25, -0.62, 0.95 - x * 0.2], turn: [0, 0, 90] }),
        ),
        soldier('laugh', { at: [0.62, 0.05, 0.72], size: 0.5 }),
      ],
      { turn: [10, -26, -8] },
    ),
  tankcolumn: () => toyTank('#5f9a4a', soldier('strain'), { turn: [8, -28, 4], at: [0, -0.2, 0] }),
  crawler: () =>
    group([
      undead(
        { mood: 'sly', eyes: 'sleepy' },
        { at: [0.2, -0.1, 0.4], turn: [0, -16, -14], size: 0.95 },
        true,
      ),
      ball(matte('#7a3fa8'), [1.3, 0.6, 0.7], { at: [-1.35, -0.35, -0.4], turn: [0, 0, 14] }),
      ...[-0.5, 1.35].map((x) =>
        pill(skin('#86d24e'), 0.24, 1.2, { at: [x, -0.95, 1.1], turn: [70, x * 10, 0] }),
      ),
    ]),
  soldier: () =>
    group(
      [
        parachute('#5fa84a', '#d9f0a8', { at: [0, -0.1, 0] }),
        soldier('glad', { at: [0, -0.75, 0.3], size: 0.85 }),
      ],
      { turn: [0, 0, -10] },
    ),
  barricade: () =>
    group(
      [
        box(matte('#3f6f9a'), 2.7, 3.7, 0.4, { at: [0, 0, -0.2], edgeRadius: 0.16 }),
        box(matte('#5a94c4'), 2.1, 3.1, 0.4, { at: [0, -0.1, -0.05], edgeRadius: 0.12 }),
        ...(
          [
            [1.05, 10],
            [-0.05, -9],
            [-1.15, 7],
          ] as const
        ).flatMap(([y, turn]) => [
          box(matte('#d99a55'), 3.7, 0.72, 0.4, { at: [0, y, 0.4], turn: [0, 0, turn], edgeRadius: 0.12 }),
          ...[-1.4, 1.4].map((x) =>
            ball(metal('#e6edf8'), [0.17, 0.17, 0.12], { at: [x, y + x * turn * 0.0175, 0.62] }),
          ),
        ]),
      ],
      { turn: [0, -14, 3] },
    ),
};
