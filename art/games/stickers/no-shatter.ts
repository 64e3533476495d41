import { parachute } from '../../props/aircraft.ts';
import { bird } from '../../props/bird.ts';
import { eggbertTheEgg } from '../../props/eggbert.ts';
import { hand } from '../../props/hand.ts';
import { hoop } from '../../props/hoop.ts';
import { heart, plus } from '../../props/shapes.ts';
import { bell } from '../../props/tools.ts';
import { cloudWithFace, tornado } from '../../props/weather.ts';
import { type Face, face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const shell = (colour: string, faceTraits: Face, where: Placement = {}) => {
  const egg = group([
    lathe(gloss(colour), [
      [0, -1.25],
      [0.72, -1.05],
      [1.06, -0.3],
      [0.86, 0.6],
      [0.42, 1.2],
      [0, 1.34],
    ]),
  ]);
  return group([egg, face(egg, { eyesCentre: [0, 0.05], size: 1.02, ...faceTraits })], where);
};
const bert = (faceTraits: Face, where: Placement = {}) =>
  eggbertTheEgg(
    faceTraits,
    [
      [-1.55, 0.5, 0.3],
      [1.55, 0.5, 0.3],
    ],
    [
      [-0.45, -1.95, 0],
      [0.45, -1.95, 0],
    ],
    where,
  );
const pane = (where: Placement = {}) =>
  group(
    [
      box(gloss('#8fe8f5'), 2.6, 2.6, 0.26, { edgeRadius: 0.12 }),
      ...[
        [-0.5, 0.55],
        [-0.2, 0.2],
      ].map(([x = 0, y = 0], i) =>
        pill('#ffffff', 0.1, 0.9 - i * 0.35, { at: [x, y, 0.15], turn: [0, 0, -42] }),
      ),
    ],
    where,
  );
const crack = (where: Placement = {}) =>
  group(
    [0, 1, 2, 3, 4].map((i) => {
      const a = i * 1.257 + 0.3;
      const line: Point[] = [
        [0, 0, 0],
        [Math.cos(a + 0.25) * 0.55, Math.sin(a + 0.25) * 0.55, 0],
        [Math.cos(a) * 1.15, Math.sin(a) * 1.15, 0],
      ];
      return tube('#2f6f88', line, [0.12, 0.04]);
    }),
    where,
  );

export const stickers: Stickers = {
  tap: () =>
    group([
      pane({ at: [1.05, -0.35, -0.3], turn: [0, -34, 0], size: 0.95 }),
      bird(
        '#3a3a55',
        {
          headColour: '#e8333f',
          beakColour: '#ffe2b8',
          bellyColour: '#ffffff',
          wingDegrees: -46,
          face: { mood: 'sly', eyes: 'white' },
        },
        { at: [-0.85, 0.2, 0.4], turn: [0, 42, 8], size: 1.05 },
      ),
    ]),
  crack: () =>
    group(
      [
        pane(),
        crack({ at: [0.1, 0, 0.2] }),
        ball(matte('#8a8298'), [0.55, 0.48, 0.45], { at: [0.1, 0, 0.5] }),
      ],
      { turn: [0, -24, 10] },
    ),
  spare: () =>
    group(
      [
        parachute('#ff5f4a', '#ffffff', { at: [0, -0.1, 0] }),
        shell('#fff3dc', { mood: 'happy' }, { at: [0, -1, 0.2], size: 0.85 }),
      ],
      { turn: [0, 0, -10] },
    ),
  hawk: () =>
    group([
      bird(
        '#a85a30',
        {
          headColour: '#d98a4a',
          beakColour: '#3a3a4a',
          hasClaws: true,
          wingDegrees: 44,
          face: { mood: 'angry', eyes: 'white' },
        },
        { turn: [16, -14, -16], size: 1.1 },
      ),
    ]),
  gust: () =>
    group([
      cloudWithFace(
        '#7f88a8',
        { eyes: 'white', mouth: 'round', brows: 'cross', cheeks: false },
        { at: [0.5, 0.75, 0], turn: [0, -24, 0] },
      ),
      ...[0, 1].map((i) =>
        tube(
          gloss('#dff0ff'),
          [
            [-0.5, 0.5 - i * 0.4, 0.6],
            [-1.3, 0.35 - i * 0.5, 0.6],
            [-1.9, 0.6 - i * 0.7, 0.6],
          ],
          [0.2, 0.24, 0.12],
        ),
      ),
      shell('#fff3dc', { mood: 'scared' }, { at: [-1, -1.1, 0.4], turn: [0, 0, 34], size: 0.62 }),
    ]),
  gull: () =>
    group([
      pane({ at: [0, -1.2, 0], turn: [-62, 0, -14], size: [1.3, 0.85, 1] }),
      group([ball(felt('#ffffff'), [1.35, 1.1, 1])], { at: [0.15, 0, 0] }),
      bird(
        '#ffffff',
        { wingDegrees: -30, face: { eyes: 'sleepy' } },
        { at: [0.15, 0.5, 0.5], turn: [0, -10, 0], size: 0.85 },
      ),
    ]),
  net: () =>
    group(
      [
        hoop(gloss('#ff5f4a'), 1.75, 0.26, { at: [0, -0.9, 0] }),
        ball(gloss('#3fb8d0'), [1.6, 0.16, 1.6], { at: [0, -0.9, 0] }),
        ...[-1.3, 1.3].map((x) => pill(metal('#c9d2e4'), 0.15, 1.1, { at: [x, -1.5, 0.7] })),
        shell('#fff3dc', { mood: 'laugh' }, { at: [0.1, 0.85, 0], turn: [0, 0, -14], size: 0.85 }),
      ],
      { turn: [18, 0, -4] },
    ),
  bell: () =>
    group([
      bell(gold('#ffc926'), { turn: [0, 0, 24], size: 1.5 }),
      ...[-1, 1].map((side) =>
        ring(gloss('#8fe8f5'), 1.9, 0.17, { arc: 60, turn: [0, 0, side > 0 ? -40 : 160] }),
      ),
    ]),
  golden: () =>
    group(
      [
        ...[-1, 1].flatMap((side) =>
          [0, 1, 2].map((i) =>
            ball(felt('#ffffff'), [0.85 - i * 0.16, 0.26, 0.18], {
              at: [side * (1.6 - i * 0.12), 0.55 - i * 0.45, -0.2],
              turn: [0, 0, side * (38 - i * 22)],
            }),
          ),
        ),
        shell('#ffc926', { mood: 'proud' }, { size: 1.1 }),
      ],
      { turn: [0, -8, 8] },
    ),
  glazier: () =>
    group(
      [
        ...[-1, 1].map((side) =>
          tube(
            matte('#3a4a6b'),
            [
              [0, 2.1, 0],
              [side * 1.15, 1.1, 0],
            ],
            0.1,
          ),
        ),
        pane({ at: [0, -0.1, 0], size: 0.95 }),
        ...[-1, 1].map((side) =>
          hand('#ff8a3d', undefined, {
            at: [side * 1.35, -0.55, 0.4],
            turn: [0, side * 20, side * 20],
            size: 0.42,
          }),
        ),
      ],
      { turn: [0, -14, -6] },
    ),
  quake: () =>
    group([
      ...[-1, 1].map((side) =>
        group(
          [
            box(matte('#a8683a'), 1.9, 1.5, 1.5, { edgeRadius: 0.2 }),
            box(felt('#6fcf5a'), 2, 0.5, 1.6, { at: [0, 0.75, 0], edgeRadius: 0.2 }),
            post(matte('#8a5230'), 0.55, 0.12, 1.1, {
              at: [-side * 0.85, 0.1, 0],
              turn: [0, 0, side * 90],
              sides: 4,
              edgeRadius: 0.08,
            }),
          ],
          { at: [side * 1.25, -1.25 - (side > 0 ? 0.35 : 0), 0], turn: [0, 0, side * 12] },
        ),
      ),
      shell('#fff3dc', { mood: 'scared' }, { at: [0.05, 0.5, 0.3], turn: [0, 0, -20], size: 0.95 }),
    ]),
  tornado: () =>
    group(
      [
        tornado('#6fb8c8', { mood: 'angry', cheeks: false }, { size: 1.05 }),
        shell('#fff3dc', { mood: 'dizzy' }, { at: [1, -0.75, 0.7], turn: [0, 0, -52], size: 0.6 }),
        pane({ at: [-0.95, -0.35, 0.6], turn: [0, 30, 34], size: 0.36 }),
      ],
      { turn: [0, 0, -6] },
    ),
  goose: () =>
    group(
      [
        bird(
          '#ffc926',
          { beakColour: '#ff7a1f', wingDegrees: -40, face: { mood: 'proud' } },
          { at: [0, 0.6, 0], size: 1.05 },
        ),
        ball(matte('#c98a4b'), [1.6, 0.55, 1.1], { at: [0, -0.95, 0] }),
        shell('#ffd84a', { eyes: 'shut', mouth: 'smile' }, { at: [0.9, -0.95, 0.9], size: 0.45 }),
      ],
      { turn: [0, -14, 5] },
    ),
  cheer: () =>
    group([
      heart(gloss('#ff6fa8'), { at: [-0.25, 0.2, -0.5], size: 1.65 }),
      shell('#fff3dc', { mood: 'love' }, { at: [0.15, -0.2, 0.5], turn: [0, -8, 12], size: 0.85 }),
    ]),
  welcome: () =>
    group([
      shell('#8fe0c0', { mood: 'laugh' }, { turn: [0, -14, -10], size: 1.1 }),
      plus(gloss('#35c96a'), { at: [1.1, -0.95, 0.9], size: 0.72 }),
    ]),
  egg: () => bert({ mood: 'scared' }, { turn: [0, -14, 6] }),
};
