import { headOf } from '../../figure/figure.ts';
import { wheelbarrow } from '../../props/wheelbarrow.ts';
import { bird } from '../../props/bird.ts';
import { chick, hen } from '../../props/chicken.ts';
import { corn, wheat } from '../../props/crops.ts';
import { fruit } from '../../props/food.ts';
import { goatHead } from '../../props/goatHead.ts';
import { gooseHead } from '../../props/gooseHead.ts';
import { hand } from '../../props/hand.ts';
import { combineHarvester } from '../../props/machines.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { fence, house, moon } from '../../props/outdoors.ts';
import { pumpkin } from '../../props/pumpkin.ts';
import { plus } from '../../props/shapes.ts';
import { bucket, cannon } from '../../props/tools.ts';
import { trophy } from '../../props/treasures.ts';
import { face } from '../../studio/face.ts';
import { gloss, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  toss: () =>
    group(
      [
        bucket('#2f6fd0', '#8a5a3c', { at: [0, -1, 0], size: 1.35 }),
        wheat(5, undefined, { at: [0, -0.5, 0], size: 0.95 }),
      ],
      { turn: [10, 0, 8] },
    ),
  welcome: () =>
    group([
      pumpkin({ mood: 'laugh' }, { at: [0, -1.4, 0], turn: [4, 0, -6], size: 1.75 }),
      ball(gloss('#5fbe4a'), [0.75, 0.16, 0.42], { at: [0.75, 1.05, 0.2], turn: [0, 0, 24] }),
    ]),
  chick: () =>
    group(
      [
        wheelbarrow('#4f9d3a', pumpkin(undefined, { at: [0, -0.1, 0], size: 1.25 }), { at: [0.75, 0, 0] }),
        chick({ mood: 'glad' }, { at: [-1.75, 0.35, 0.2], turn: [0, 40, 0], size: 0.95 }),
      ],
      { turn: [6, -12, 0] },
    ),
  hen: () =>
    group([
      hen('#fff6e8', { lookDirection: [0.6, -0.6] }, { at: [-0.4, 0.3, 0] }),
      corn({ at: [1.3, -0.75, 1], turn: [0, 0, -58], size: 0.95 }),
    ]),
  turret: () =>
    group(
      [
        cannon('#4f9d3a', { at: [-0.7, -0.55, 0], size: 1.35 }),
        fruit('carrot', { at: [1.55, 0.95, 0.2], turn: [0, 0, -54], size: 0.95 }),
      ],
      { turn: [0, -12, 4] },
    ),
  mystery: () =>
    group(
      [
        box(gloss('#8a3fd0'), 4, 2.7, 1.2, { at: [0, 0, -0.2], edgeRadius: 0.34 }),
        box(gold(), 4.2, 0.5, 1.3, { at: [0, 1.3, -0.2], edgeRadius: 0.2 }),
        ...[-1.2, 0, 1.2].map((x) =>
          box('#fff8e6', 1.08, 1.65, 0.3, { at: [x, -0.1, 0.38], edgeRadius: 0.12 }),
        ),
        pumpkin(undefined, { at: [-1.2, -0.5, 0.75], size: 0.56 }),
        corn({ at: [0, -0.15, 0.85], size: 0.56 }),
        fruit('tomato', { at: [1.2, -0.15, 0.85], size: 0.46 }),
        pill(metal(), 0.14, 1.5, { at: [2.35, 0.3, 0], turn: [0, 0, -12] }),
        ball(gloss('#ff2f3f'), 0.4, { at: [2.5, 1.15, 0] }),
      ],
      { turn: [6, -14, 4] },
    ),
  fox: () =>
    group([
      goatHead({ mood: 'sly', lookDirection: [0.6, -0.6] }, '#b8876a'),
      corn({ at: [1.2, -1.05, 1], turn: [0, 0, 68], size: 0.85 }),
    ]),
  truck: () =>
    monsterTruck('#4f9d3a', { mood: 'laugh' }, { at: [0, -2, 0], turn: [-4, 34, 0], size: 0.82 }).add(
      wheat(5, undefined, { at: [0, 2.4, -1], size: 1.1 }),
    ),
  gaggle: () =>
    group([
      ...[-1.3, 0, 1.3].map((x) =>
        gooseHead({ mood: x ? 'happy' : 'glad' }, 1.5, {
          at: [x, 0.6 + (x ? 0 : 0.55), x ? 0 : -0.4],
          turn: [0, x * 14, x * -8],
          size: 0.78,
        }),
      ),
      ...[-1.7, -0.6, 0.6, 1.7].map((x) =>
        wheat(3, undefined, { at: [x, -2.1, 0.9], turn: [0, 0, x * -4], size: 0.72 }),
      ),
    ]),
  smash: () =>
    group([
      combineHarvester('#e8333f', undefined, { at: [0, -1.6, -1.5], size: 0.72 }),
      fence(4.4, gloss('#ffffff'), { at: [0, -1.9, 1.4], size: [1, 1.9, 1.6] }),
    ]),
  dogs: () =>
    combineHarvester('#2f7fe8', undefined, { at: [0, -1.7, 0], turn: [10, 34, 0], size: 0.72 }).add(
      group([plus(gloss('#35c96a'), { size: 1.25 })], { at: [0, 6.3, 0.6], turn: [0, -34, 0] }),
    ),
  hawk: () =>
    group([
      bird(
        '#3a3560',
        {
          beakColour: '#ffb52e',
          bellyColour: '#57508a',
          wingDegrees: 36,
          face: { mood: 'angry', eyes: 'white' },
        },
        { at: [0, 0.95, 0], size: 1.25 },
      ),
      house('#e8333f', '#ffffff', { at: [0, -2.2, 0.6], size: 0.72 }),
    ]),
  biglay: () => {
    const night = group([moon('#9fb8ff')]);
    return group([
      group([night, face(night, { mood: 'sleepy', size: 1.05, eyesCentre: [0, 0.1] })], {
        at: [0.75, 1.35, -0.8],
        size: 1.15,
      }),
      ball(matte('#8a5a3c'), [2.1, 0.55, 0.9], { at: [0, -1.75, 0] }),
      ...[-1.2, 0, 1.2].map((x) =>
        wheat(3, undefined, { at: [x, -1.6, 0.3], turn: [0, 0, x * -5], size: x > 0 ? 0.66 : 0.85 }),
      ),
    ]);
  },
  farmer: () =>
    group([
      headOf({
        colour: '#e8a888',
        hair: 'quiff',
        hairColour: '#3b2a22',
        hat: 'cowboy',
        hatColour: '#2f4a8a',
        hatTrim: '#ffd23f',
        face: { mood: 'sly' },
      }),
      trophy(gold(), { at: [1.05, -1.5, 0.7], turn: [0, 0, -34], size: 1.15 }),
      hand('#e8a888', '#2f4a8a', { at: [0.1, -1.7, 1.1], turn: [0, 0, -64], size: 0.6 }),
    ]),
  harvest: () =>
    group([
      trophy(gold('#ffdf5a'), { at: [0, 0.1, -0.3], size: 1.7 }),
      pumpkin(undefined, { at: [-1.05, -1.75, 0.8], size: 1.05 }),
      corn({ at: [1.15, -0.85, 0.8], turn: [0, 0, -28], size: 0.85 }),
    ]),
  turbo: () =>
    combineHarvester('#e8333f', undefined, { at: [0, -1.6, 0], turn: [12, -56, 0], size: 0.7 }).add(
      ...[-0.75, 0.75].flatMap((x) =>
        (['#ff8a1f', '#ffe04a'] as const).map((colour, inner) =>
          tube(
            glow(colour, 0.4),
            [
              [x + inner * 0.35, 2.3, -2.5],
              [x + inner * 0.35, 2.5, -3.7],
              [x + inner * 0.2, 2.8, -6.6 + inner * 1.2],
            ],
            [0.75 - inner * 0.2, 0.85 - inner * 0.25, 0.06],
          ),
        ),
      ),
    ),
};
