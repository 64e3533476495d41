/*
 * Builds a hen and a chick from felt balls around a head from `headOf`. Both have a beak and
 * switch the mouth off by default, but the caller's traits are spread last and can bring it back.
 * The hen's head, comb and the red ball below the beak sit in one group, so they move together and
 * share the scale of 0.85. The chick is a full-size head with two wings.
 */
import type { Group } from 'three';
import { headOf } from '../figure/figure.ts';
import type { Face } from '../studio/face.ts';
import { darker, felt, gloss } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

/**
 * The outer balls drop by half their distance from the middle: at x -0.3 and 0.3 they sit at y
 * -0.15, so the comb follows the round top of the head.
 */
const comb = (where: Placement = {}) =>
  group(
    [-0.3, 0, 0.3].map((x) => ball(gloss('#ff3b47'), [0.24, 0.4, 0.22], { at: [x, -Math.abs(x) * 0.5, 0] })),
    where,
  );

/** A sitting hen, three units wide around the origin. */
export const hen = (colour = '#c4703a', faceTraits: Face = {}, where: Placement = {}): Group =>
  group(
    [
      ball(felt(colour), [1.5, 1, 1.05], { at: [0, -0.75, 0] }),
      ...[-1, 1].map((side) =>
        ball(felt(darker(colour, 0.14)), [0.42, 0.72, 0.85], {
          at: [side * 1.28, -0.65, 0.1],
          turn: [0, 0, side * -16],
        }),
      ),
      group(
        [
          headOf({
            colour: felt(colour),
            snout: 'beak',
            snoutColour: '#ffc21f',
            face: { mouth: 'none', ...faceTraits },
          }),
          comb({ at: [0, 1.05, 0] }),
          ball(gloss('#ff3b47'), [0.16, 0.28, 0.14], { at: [0, -0.52, 0.95] }),
        ],
        { at: [0, 0.55, 0.25], size: 0.85 },
      ),
    ],
    where,
  );

/** A chick like a ball of wool, one unit in radius. */
export const chick = (faceTraits: Face = {}, where: Placement = {}): Group =>
  group(
    [
      headOf({
        colour: felt('#ffd83a'),
        head: 'wide',
        hair: 'tuft',
        hairColour: '#ffc21f',
        snout: 'beak',
        snoutColour: '#ff8a1f',
        face: { mouth: 'none', ...faceTraits },
      }),
      ...[-1, 1].map((side) =>
        ball(felt('#ffc21f'), [0.3, 0.46, 0.34], { at: [side * 1.08, -0.25, 0.1], turn: [0, 0, side * 30] }),
      ),
    ],
    where,
  );
