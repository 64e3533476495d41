import type { Group } from 'three';
import { bareHead, snout } from '../figure/heads.ts';
import { type Face, face as faceOn } from '../studio/face.ts';
import { darker, felt, lighter } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Placement } from '../studio/solids.ts';

export interface KiteBirdTraits {
  face?: Face;
  /** The angle by which the wings are lifted. */
  wingDegrees?: number;
  maskColour?: string;
  beakColour?: string;
}

/** A swallow in flight, one unit in radius, its beak to +z, with a kite's ribbon for a tail. */
export function kiteBird(
  colour: string,
  { face: faceTraits, wingDegrees = 20, maskColour = '#fff0d8', beakColour = '#ffb02e' }: KiteBirdTraits = {},
  where: Placement = {},
): Group {
  const drawFeather = (side: number, length: number, up: number, back: number, shade: string) =>
    ball(felt(shade), [length, 0.26, 0.16], {
      at: [side * length * 0.85, up, -back],
      turn: [0, side * 14, side * (back * 46 - 6)],
    });
  const tailRibbon: Point[] = [
    [0, 0.1, -0.85],
    [0.55, 0.35, -1.4],
    [1.15, -0.05, -1.7],
    [1.75, 0.35, -2],
    [2.4, 0.05, -2.2],
  ];
  // The pale face consists of two balls. Between them, the dark colour of the head stays visible as a point
  // on the forehead.
  const skull = group([
    bareHead('egg', felt(colour)),
    ...[-1, 1].map((side) => ball(felt(maskColour), [0.5, 0.56, 0.5], { at: [side * 0.36, -0.1, 0.44] })),
  ]);
  return group(
    [
      skull,
      faceOn(skull, { eyeGap: 1.05, eyeSize: 1.25, mouth: 'none', ...faceTraits }),
      snout('beak', beakColour),
      ball(felt(lighter(colour, 0.3)), [0.72, 0.5, 0.6], { at: [0, -0.58, 0.2] }),
      ...[0, 1, 2].map((i) =>
        tube(
          felt(darker(colour, 0.1)),
          [
            [0, 0.85, 0.1 - i * 0.12],
            [0, 1.16 - i * 0.04, -0.1 - i * 0.16],
            [0, 1.3 - i * 0.14, -0.45 - i * 0.2],
          ],
          [0.16, 0.12, 0.03],
        ),
      ),
      ...[-1, 1].map((side) =>
        group(
          [
            drawFeather(side, 1.05, 0.08, 0, colour),
            drawFeather(side, 0.82, -0.18, 0.08, lighter(colour, 0.2)),
            drawFeather(side, 0.56, -0.38, 0.14, darker(colour, 0.12)),
          ],
          { at: [side * 0.7, 0, -0.15], turn: [0, 0, side * wingDegrees] },
        ),
      ),
      tube(lighter(colour, 0.45), tailRibbon, 0.06),
      ...['#ffc928', '#3fd6c8', '#ff5f7a'].flatMap((bow, i) => {
        const [x, y, z] = tailRibbon[i + 2] ?? [0, 0, 0];
        return [-1, 1].map((side) =>
          ball(bow, [0.26, 0.17, 0.1], { at: [x + side * 0.2, y + side * 0.05, z], turn: [0, 0, side * 20] }),
        );
      }),
    ],
    where,
  );
}
