import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import type { Weights } from './body.ts';
import { lookOf } from './looks.ts';

const TARGETS = { lid: 'closure', open: 'opened-up' } as const;
const lidsOf = (morph: Morph): Weights =>
  Object.fromEntries(
    lookOf(morph).flatMap(({ part, weight, side }) =>
      part === 'lid' || part === 'open'
        ? [[`eye-${side ? { L: 'left', R: 'right' }[side] : '*'}-${TARGETS[part]}`, weight] as const]
        : [],
    ),
  );
const OTHERS: Readonly<Partial<Record<Morph, Weights>>> = {
  blink_L: { 'eye-left-closure': 1.22 },
  blink_R: { 'eye-right-closure': 1.22 },
  browDown: { 'mouth/mouth-trans-out': 0.15 },
};

/** What the page's moves of a face take from the free model: see `looks.ts` for lids and brows, `muscles.ts` for the rest. */
export const MOVES = Object.fromEntries(
  MORPHS.map((morph) => [morph, { ...lidsOf(morph), ...OTHERS[morph] }]),
) as Readonly<Record<Morph, Weights>>;
