import { figure } from '../figure/figure.ts';
import { felt, gloss, matte, metal } from '../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../studio/solids.ts';

/** A toy biplane, 3 long, with its nose towards +z. The pilot's head is turned by `pilotTurn` degrees. */
export const biplane = (pilotTurn: number, where: Placement = {}) =>
  group(
    [
      tube(
        gloss('#e8333f'),
        [
          [0, 0, 1.25],
          [0, 0, 0.2],
          [0, 0.1, -1.2],
          [0, 0.28, -2.1],
        ],
        [0.78, 0.72, 0.36, 0.16],
      ),
      post('#ffd23f', 0.6, 0.5, 0.35, { at: [0, 0, 1.5], turn: [90, 0, 0] }),
      ball('#ffffff', 0.24, { at: [0, 0, 2] }),
      ...[0, 90].map((turn) =>
        group([ball(matte('#8a5a34'), [1.25, 0.17, 0.06])], { at: [0, 0, 2.02], turn: [0, 0, turn + 24] }),
      ),
      box(gloss('#ffffff'), 5.6, 0.24, 1.25, { at: [0, -0.3, 0.5], edgeRadius: 0.1 }),
      ...[-1, 1].flatMap((side) => [
        box('#e8333f', 1, 0.27, 1.28, { at: [side * 2.1, -0.3, 0.5], edgeRadius: 0.1 }),
        ring('#2b2638', 0.24, 0.13, { at: [side * 0.6, -1, 0.8], turn: [0, 90, 0] }),
        pill(metal(), 0.05, 0.7, { at: [side * 0.5, -0.7, 0.8], turn: [0, 0, side * 18] }),
      ]),
      box('#e8333f', 1.7, 0.14, 0.6, { at: [0, 0.34, -2], edgeRadius: 0.06 }),
      box('#ffd23f', 0.16, 0.9, 0.65, { at: [0, 0.75, -2.05], edgeRadius: 0.07 }),
      figure(
        {
          colour: felt('#ffffff'),
          head: 'egg',
          snout: 'bill',
          snoutColour: '#ff9a1f',
          hat: 'cap',
          hatColour: '#8a5a34',
          hatTrim: '#8a5a34',
          dress: 'scarf',
          dressColour: '#3aa6d9',
          pose: 'wave',
          face: { mood: 'glad', eyes: 'white', eyeSize: 1.15, eyesCentre: [0, 0.1] },
        },
        { at: [0, -0.85, -0.4], turn: [0, pilotTurn, 0], size: 1.2 },
      ),
    ],
    where,
  );
