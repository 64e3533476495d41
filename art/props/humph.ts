/*
 * Describes a hamster in a Santa hat as a set of traits for the shared figure builder, which also
 * receives a pair of teeth as an extra object.
 */
import { figure } from '../figure/figure.ts';
import { felt } from '../studio/paint.ts';
import { box, group, type Placement } from '../studio/solids.ts';

/**
 * Built once when the module loads. The position is fixed and does not follow `headSize`.
 */
export const teeth = group(
  [-0.1, 0.1].map((x) => box('#ffffff', 0.18, 0.28, 0.12, { at: [x, 1.72, 1], edgeRadius: 0.05 })),
);
export const humphTheHamster = (pose: 'run' | 'jump', where: Placement = {}) =>
  figure(
    {
      colour: felt('#fff0c4'),
      head: 'wide',
      headSize: 1.28,
      ears: 'bear',
      innerEarColour: '#ffb8a8',
      snout: 'button',
      snoutColour: '#ff8a8a',
      body: 'round',
      bellyColour: felt('#fffaf0'),
      hat: 'santa',
      hatColour: '#7a5af0',
      hatTrim: '#ffffff',
      pose,
      face: { mood: 'glad', cheeks: '#ff8a6a', lookDirection: [-0.6, 0] },
      extraObjects: [teeth],
    },
    where,
  );
