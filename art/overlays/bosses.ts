import type { Group } from 'three';
import { crown } from '../props/treasures.ts';
import { type Face, face } from '../studio/face.ts';
import { gloss, lighter, paint } from '../studio/paint.ts';
import { ball, group, lathe, type Where } from '../studio/solids.ts';

/** The slime king, about 3.4 wide on 0. */
export function slimeKing(traits: Face = {}, where: Where = {}): Group {
  const jelly = paint('#58d64a', { rough: 0.22, coat: 1, fuzz: 0.5 });
  const body = group([
    lathe(jelly, [
      [0, 0],
      [1.5, 0.02],
      [1.72, 0.25],
      [1.5, 0.95],
      [1.18, 1.75],
      [0.7, 2.35],
      [0, 2.52],
    ]),
    ...[-1.35, -0.5, 0.55, 1.4].map((x, i) =>
      ball(jelly, [0.52, 0.3 + (i % 2) * 0.1, 0.5], { at: [x, 0.2, 1.1 - Math.abs(x) * 0.6] }),
    ),
  ]);
  return group(
    [
      body,
      face(body, { at: [0, 1.25], size: 1.35, mood: 'angry', eyeSize: 1.15, mouth: 'laugh', ...traits }),
      ball(lighter('#58d64a', 0.55), [0.17, 0.1, 0.06], { at: [-0.72, 2.02, 0.78], turn: [-30, -30, 32] }),
      crown(undefined, gloss('#ff3d6e'), { at: [0.05, 2.75, 0], size: 0.82, turn: [8, 0, -7] }),
    ],
    where,
  );
}
