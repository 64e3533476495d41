/*
 * Supplies a fixed set of zombie traits to the shared figure builder and lets the caller replace
 * some of them.
 */
import type { Group } from 'three';
import { type FigureTraits, figure } from '../figure/figure.ts';
import { matte, skin } from '../studio/paint.ts';
import type { Placement } from '../studio/solids.ts';

/**
 * A friendly zombie: green, in torn purple clothes, with stretched arms. `changedTraits` replaces single
 * traits.
 */
export function zombie(changedTraits: FigureTraits = {}, where: Placement = {}): Group {
  // The face is built after the spread so that a partial face merges with the defaults: { mood:
  // 'glad' } keeps the wide eyes. A changed stance replaces the whole stance.
  return figure(
    {
      colour: skin('#86d24e'),
      head: 'loaf',
      hair: 'tuft',
      hairColour: '#3f6a2a',
      topColour: matte('#7a3fa8'),
      legColour: '#4a3a6a',
      pose: 'push',
      stance: {
        leftHand: [-0.5, 1.5, 1.25],
        rightHand: [0.5, 1.65, 1.25],
        bodyTurn: [8, 0, 0],
        headTurn: [-6, 0, 8],
      },
      ...changedTraits,
      face: {
        mood: 'sleepy',
        eyes: 'wide',
        mouth: 'teeth',
        cheeks: false,
        lookDirection: [0.2, -0.4],
        ...changedTraits.face,
      },
    },
    where,
  );
}
