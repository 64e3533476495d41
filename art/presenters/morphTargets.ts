import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import type { TargetWeights } from './body.ts';
import { getLookParts } from './looks.ts';

const LID_TARGETS = { lid: 'closure', open: 'opened-up' } as const;
const getLidTargets = (morph: Morph): TargetWeights =>
  Object.fromEntries(
    getLookParts(morph).flatMap(({ part, weight, side }) =>
      part === 'lid' || part === 'open'
        ? [[`eye-${side ? { L: 'left', R: 'right' }[side] : '*'}-${LID_TARGETS[part]}`, weight] as const]
        : [],
    ),
  );
const OTHER_TARGETS: Readonly<Partial<Record<Morph, TargetWeights>>> = {
  blink_L: { 'eye-left-closure': 1.22 },
  blink_R: { 'eye-right-closure': 1.22 },
  browDown: { 'mouth/mouth-trans-out': 0.15 },
};

/**
 * Which targets of the free model each of the page's morphs uses. `looks.ts` and `muscles.ts` add the rest.
 */
export const MORPH_TARGETS = Object.fromEntries(
  MORPHS.map((morph) => [morph, { ...getLidTargets(morph), ...OTHER_TARGETS[morph] }]),
) as Readonly<Record<Morph, TargetWeights>>;
