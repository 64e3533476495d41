/*
 * Builds a table once, at load, that gives each morph its weighted target names. Eyelid parts from
 * `getLookParts` become eye targets, and `OTHER_TARGETS` is spread over them, so its weight wins
 * where both name the same target.
 */
import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import type { MorphTargetWeights } from './body.ts';
import { getLookParts } from './looks.ts';

const EYELID_TARGETS = { closedEyelid: 'closure', wideOpenEyelid: 'opened-up' } as const;
/**
 * A part without a side gets `*`: `closedEyelid` becomes `eye-*-closure`, or `eye-left-closure`
 * for side L.
 */
const getEyelidTargets = (morph: Morph): MorphTargetWeights =>
  Object.fromEntries(
    getLookParts(morph).flatMap(({ part, weight, side }) =>
      part === 'closedEyelid' || part === 'wideOpenEyelid'
        ? [[`eye-${side ? { L: 'left', R: 'right' }[side] : '*'}-${EYELID_TARGETS[part]}`, weight] as const]
        : [],
    ),
  );
const OTHER_TARGETS: Readonly<Partial<Record<Morph, MorphTargetWeights>>> = {
  blink_L: { 'eye-left-closure': 1.22 },
  blink_R: { 'eye-right-closure': 1.22 },
  browDown: { 'mouth/mouth-trans-out': 0.15 },
};

/**
 * Which targets of the base model each of the page's morphs uses. `looks.ts` and `muscles.ts` add the rest.
 */
export const MORPH_TARGETS = Object.fromEntries(
  MORPHS.map((morph) => [morph, { ...getEyelidTargets(morph), ...OTHER_TARGETS[morph] }]),
) as Readonly<Record<Morph, MorphTargetWeights>>;
