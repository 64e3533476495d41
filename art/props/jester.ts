/*
 * Dresses a sitting figure in two colours and gives it a two-horned cap and a white collar. The
 * cap is a function of its own, and the jester passes it the same two colours and adds the result
 * as an extra object.
 */
import { figure } from '../figure/figure.ts';
import { gold, matte, skin } from '../studio/paint.ts';
import { ball, group, ring, tube, type Placement } from '../studio/solids.ts';

/**
 * The group carries its own offset of 2.22 upwards, so the cap needs no further placing on the
 * jester. The left colour covers the crown as well as the horn at -x. Each horn narrows from 0.5
 * to 0.12, and its gold ball sits just beyond the tip.
 */
export const jesterCap = (leftColour: string, rightColour: string) =>
  group(
    [
      ball(matte(leftColour), [1.06, 0.8, 1.04], { at: [0, 0.38, -0.06] }),
      ...(
        [
          [-1, leftColour],
          [1, rightColour],
        ] as const
      ).flatMap(([side, colour]) => [
        tube(
          matte(colour),
          [
            [side * 0.35, 0.85, 0],
            [side * 1.05, 1.35, 0],
            [side * 1.65, 0.85, 0.1],
          ],
          [0.5, 0.36, 0.12],
        ),
        ball(gold(), 0.24, { at: [side * 1.72, 0.66, 0.1] }),
      ]),
    ],
    { at: [0, 2.22, 0.04] },
  );
/** A sitting jester in two colours. By default, he is asleep. */
export const jester = (
  leftColour: string,
  rightColour: string,
  where: Placement = {},
  mood: 'sleepy' | 'wow' = 'sleepy',
) =>
  figure(
    {
      colour: skin('#ffdcc4'),
      body: 'round',
      topColour: leftColour,
      bellyColour: rightColour,
      sleeves: 'long',
      legColour: rightColour,
      shoeColour: gold(),
      pose: 'sit',
      stance: { headTurn: [14, 0, 10] },
      snout: 'button',
      snoutColour: '#ff3b4d',
      face: { mood, eyeSize: 1.1 },
      extraObjects: [
        jesterCap(leftColour, rightColour),
        ring('#ffffff', 0.62, 0.2, { at: [0, 1.45, 0], turn: [90, 0, 0] }),
      ],
    },
    where,
  );
