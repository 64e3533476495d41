import { figure } from '../figure/figure.ts';
import { felt } from '../studio/paint.ts';
import type { Placement } from '../studio/solids.ts';

/** A creature of which only two huge ears and two round eyes are visible. */
export const bigEaredCreature = (where: Placement = {}) =>
  figure(
    {
      colour: felt('#3a2d6d'),
      head: 'wide',
      ears: 'elephant',
      innerEarColour: '#b06fc9',
      body: 'round',
      bellyColour: felt('#54459a'),
      pose: 'hug',
      face: { eyes: 'wide', mouth: 'teeth', eyeSize: 1.5, cheeks: false, lookDirection: [0, -0.6] },
    },
    where,
  );
