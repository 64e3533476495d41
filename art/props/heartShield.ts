import type { Group } from 'three';
import { type Colour, gloss } from '../studio/paint.ts';
import { group, type Placement } from '../studio/solids.ts';
import { heart, shield } from './shapes.ts';

/** A shield with a heart on it. It stands for a second chance. */
export const heartShield = (
  colour: Colour = '#2f8bff',
  heartColour: Colour = gloss('#ff6fa8'),
  where: Placement = {},
): Group =>
  group(
    [
      shield('#ffffff', { size: 1.75 }),
      shield(gloss(colour), { at: [0, 0, 0.16], size: 1.5 }),
      heart(heartColour, { at: [0, 0.12, 0.45], size: 0.75 }),
    ],
    where,
  );
