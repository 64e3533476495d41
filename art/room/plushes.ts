import type { Group } from 'three';
import { puddle } from '../brand/puddle.ts';
import { hen } from '../props/chicken.ts';
import { heart } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { felt } from '../studio/paint.ts';
import { ball, type Flat, group, post, slab, tube } from '../studio/solids.ts';

export const plushChicken = (): Group =>
  group([
    hen('#fff0d0', { mood: 'happy' }, { at: [0, 1.95, 0], size: [0.86, 1, 1] }),
    ...[-1, 1].map((side) => ball(felt('#ffb02e'), [0.34, 0.2, 0.5], { at: [side * 0.52, 0.2, 0.85] })),
    heart(felt('#ff7a8f'), { at: [0, 0.95, 1.02], size: [0.3, 0.3, 0.3], turn: [12, 0, 0] }),
  ]);

/** It sits upright, because a lying one as high as the others would fill the room. */
export const plushShark = (): Group => {
  const blue = felt('#6a9cec');
  const white = felt('#ffffff');
  const fin: readonly Flat[] = [
    [-0.62, -0.3],
    [0.62, -0.3],
    [0.4, 0.4],
    [-0.1, 0.95],
    [-0.36, 0.9],
    [-0.4, 0.3],
  ];
  const body = group([
    tube(
      blue,
      [
        [0, 0.6, -0.1],
        [0, 1.3, 0],
        [0, 2.2, 0.1],
        [0, 2.75, 0.2],
      ],
      [0.85, 1.08, 1.2, 1],
    ),
    // The snout.
    ball(blue, [0.86, 0.62, 0.8], { at: [0, 2.7, 0.85] }),
  ]);
  const tooth = (x: number) =>
    post(white, 0.13, 0.03, 0.3, {
      at: [x, 2.2 - x * x * 0.25, 1.24 - x * x * 0.75],
      turn: [180, 0, 0],
      round: 0.03,
    });
  return group([
    body,
    ball('#b8324f', [0.8, 0.44, 0.5], { at: [0, 1.98, 0.8] }),
    ball(white, [0.84, 0.96, 0.6], { at: [0, 1.02, 0.58] }),
    ...[-0.54, -0.27, 0, 0.27, 0.54].map(tooth),
    face(body, { mouth: 'none', at: [0, 2.95], size: 1.05, gap: 1.5, cheeks: false }),
    ...[-1, 1].flatMap((side) => [
      ball(blue, [0.62, 0.18, 0.38], { at: [side * 1.3, 1.15, 0.25], turn: [0, side * -16, side * -38] }),
      // Its tail comes round to the front.
      ball(blue, [0.34, 0.24, 0.62], { at: [side * 0.52, 0.24, 0.95], turn: [0, side * 32, 0] }),
    ]),
    slab(blue, fin, 0.5, { at: [0, 3.75, -0.35], turn: [0, -90, 0], round: 0.23, smooth: true }),
  ]);
};

export const plushPuddle = (): Group =>
  group([
    puddle({
      face: { mood: 'happy', eyes: 'smile' },
      headset: false,
      isCloth: true,
      curl: 0.8,
      left: [-1.35, 0.45, 0.55],
      right: [1.35, 0.45, 0.55],
      with: [heart(felt('#ff7a8f'), { at: [0, 0.52, 1.12], size: [0.34, 0.34, 0.3], turn: [18, 0, 0] })],
    }),
  ]);
