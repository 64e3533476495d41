import type { Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import type { Weights } from './body.ts';

export const SMILE = 'mouth-corner-puller';
/** The other races' are crooked. */
const slit = (side: string) => `expression/units/caucasian/eye-${side}-slit`;
const smileOf = (side: 'L' | 'R'): Weights => ({
  [`${SMILE}@${side}`]: 1.2,
  [`mouth-retraction@${side}`]: 1.3,
  [`cheek/${side.toLowerCase()}-cheek-trans-vert-up`]: 1.5,
});
/** Half-closed lids, one brow up, one corner up: right takes back what left adds, so only a crooked smile has it. */
const SMIRK: Weights = {
  [`${SMILE}@L`]: 6,
  [`${SMILE}@R`]: -2,
  'eyebrows-left-up': 4,
  'eye-*-closure': 1.9,
};
export const add = (to: Weights, more: Weights, share = 1): Weights => {
  const all: Record<string, number> = { ...to };
  for (const [name, weight] of Object.entries(more)) all[name] = (all[name] ?? 0) + share * weight;
  return all;
};
const squintOf = (side: 'left' | 'right'): Weights => ({
  [`${slit(side)}@underEye`]: 1.8,
  [`${slit(side)}@overEye`]: 1.2,
  [`cheek/${side[0]}-cheek-trans-vert-up`]: 1,
});

/**
 * What the page's moves of a face are made from. Its feelings ask for small shares of them: a whole one is more than a
 * face does. What only some feelings use says more about them than its name. `@` takes a part of a unit.
 */
export const MOVES: Readonly<Record<Morph, Weights>> = {
  blink_L: { 'eye-left-closure': 1 },
  blink_R: { 'eye-right-closure': 1 },
  squint_L: squintOf('left'),
  squint_R: squintOf('right'),
  eyeWide_L: { 'eye-left-opened-up': 1.8 },
  eyeWide_R: { 'eye-right-opened-up': 1.8 },
  // The lips part a little: an emote's jaw closes after a moment. More of it would open an "m" in a stressed word.
  browUp: {
    'eyebrows-*-up': 1.1,
    'eyebrows-*-inner-up': 1.4,
    'eyebrows/eyebrows-angle-up': 0.3,
    'mouth-open': 0.1,
    'mouth-protusion': 0.12,
  },
  // Whoever thinks does it with one brow, the mouth aside, and lids that follow the eyes up.
  browDown: {
    'eyebrows-right-down': 1.3,
    'eyebrows-left-up': 0.6,
    'eye-*-opened-up': 0.9,
    'mouth-pursing': 0.7,
    'mouth/mouth-trans-out': 2,
  },
  // Tender, until a frown takes the smile back
  browInnerUp: {
    'eyebrows-*-inner-up': 2.2,
    [SMILE]: 1.3,
    'mouth-retraction': 1.2,
    'eye-*-opened-up': 0.7,
    [`${slit('*')}@underEye`]: 1,
  },
  smile_L: add(smileOf('L'), SMIRK),
  smile_R: add(smileOf('R'), SMIRK, -1),
  frown: {
    'mouth-depression': 1.3,
    [SMILE]: -2.1,
    'mouth-retraction': -1.9,
    'eyebrows-*-inner-up': -0.9,
    'eye-*-opened-up': -1,
    [`${slit('*')}@underEye`]: -1.6,
  },
  wide: { 'mouth-retraction': 1.2 },
  pucker: { 'mouth-pursing': 1.15 },
  upperLipUp: { 'mouth-upward-retraction@upper': 1.9, 'mouth-upward-retraction@lower': 0.9 },
  lowerLipDown: { 'mouth-depression-retraction@lower': 0.35 },
};

/** Without the part of it that is taken */
export const targetOf = (unit: string) => unit.replace(/@.*/, '');
