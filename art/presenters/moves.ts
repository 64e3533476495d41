import type { Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import type { Weights } from './body.ts';

/** The other races' are crooked. */
const slit = (side: string) => `expression/units/caucasian/eye-${side}-slit`;
/** One brow up, and lids a little lower: right takes back what left adds, so only a crooked smile has it. */
const SMIRK = { 'eyebrows-left-up': 6, 'eye-*-closure': 1.1 };
const squintOf = (side: 'left' | 'right'): Weights => ({
  [`${slit(side)}@underEye`]: 1.15,
  [`eye-${side}-closure`]: 0.6,
});

/**
 * What the page's moves of a face are made from, but for the mouth: see `muscles.ts`. Its feelings ask for small shares of
 * them: a whole one is more than a face does. What only some feelings use says more about them than its name. `@` takes
 * a part of a unit.
 */
export const MOVES: Readonly<Record<Morph, Weights>> = {
  blink_L: { 'eye-left-closure': 1.14 },
  blink_R: { 'eye-right-closure': 1.14 },
  squint_L: squintOf('left'),
  squint_R: squintOf('right'),
  eyeWide_L: { 'expression/units/caucasian/eye-left-opened-up': 0.55, 'eyebrows-left-up': -0.3 },
  eyeWide_R: { 'expression/units/caucasian/eye-right-opened-up': 0.55, 'eyebrows-right-up': -0.3 },
  browUp: {
    'eyebrows-*-up': 1.4,
    'eyebrows-*-inner-up': 1.4,
    'eyebrows/eyebrows-angle-up': 0.3,
    'expression/units/caucasian/eye-*-opened-up': 1,
    [`${slit('*')}@underEye`]: -0.5,
  },
  // Whoever thinks does it with one brow, the mouth aside, and lids that follow the eyes up.
  browDown: {
    'eyebrows-right-down': 1.3,
    'eyebrows-left-up': 0.2,
    'eye-*-opened-up': 0.9,
    'mouth/mouth-trans-out': 0.15,
  },
  browInnerUp: {
    'eyebrows-*-inner-up': 1.6,
    [`${slit('*')}@underEye`]: -0.7,
  },
  smile_L: SMIRK,
  smile_R: Object.fromEntries(Object.entries(SMIRK).map(([name, weight]) => [name, -weight])),
  frown: { 'eyebrows-*-inner-up': 0.1, [`${slit('*')}@underEye`]: 1 },
  wide: {},
  pucker: {},
  // Of all feelings only a laugh lifts it: it squints so much that its eyes would be shut.
  upperLipUp: { 'eye-*-closure': -1, 'eyebrows-*-up': 0.5 },
  lowerLipDown: {},
};

/** Without the part of it that is taken */
export const targetOf = (unit: string) => unit.replace(/@.*/, '');
