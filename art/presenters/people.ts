import type { Weights } from './body.ts';
import type { Features } from './features.ts';
import type { Accent } from './muscles.ts';
import type { Style } from './styles.ts';

type Colour = readonly [red: number, green: number, blue: number];

/** Leaves the neck free: over the collar bones and in the nape, in decimetres; `slope` makes the opening a V, `round` a U. */
export interface Opening {
  front: number;
  back: number;
  slope: number;
  round: number;
}

export interface Garment {
  style: 'jumper' | 'hoodie';
  colour: string;
  /** Of the T-shirt under a hoodie */
  tee?: string;
  /** Of what lies next to the skin */
  neck: Opening;
  /** Of a hoodie */
  open?: Opening;
  /** How wide the band at the neck is, in decimetres */
  band?: number;
  /** How fine the stitches are */
  gauge?: number;
}

export interface Person {
  /** Of the units that move the face */
  race: 'african' | 'asian' | 'caucasian';
  /** Targets of the free model; those of `macrodetails` add up to 1 */
  shape: Weights;
  features?: Features;
  /** Of the body below the head: how much smaller it is, and how much nearer to it, in decimetres */
  build?: { small: number; near: number };
  /** Units that the face rests in: it is glad to see you */
  rest: Weights;
  /** How much of a smile stays on it at rest */
  smile: number;
  /** How much cheeks and lower lids join in */
  joy: number;
  accent?: Accent;
  /**
   * How much more of the upper teeth the lip covers, in decimetres, and how far they come down with the jaw: an open
   * mouth shows them, a nearly closed one no thin strip.
   */
  teeth: { high: number; fall: number };
  /** `glow` is how much the cheeks redden in love. */
  skin: {
    picture: string;
    tone: Colour;
    contrast: number;
    lips: Colour;
    blush: number;
    glow: number;
    beard: number;
    /** Without the blotches that most skin has */
    isEven?: boolean;
    /** How much the nose's bridge is brought out, 0 to 1 */
    contour?: number;
  };
  /** `shade` is how much of its shadow falls on the face. Over `fade`, in decimetres, cropped sides end in the skin. */
  hair: {
    style: Style;
    colour: Colour;
    contrast: number;
    isOverEars?: boolean;
    shade?: number;
    fade?: number;
  };
  brows: {
    /** That of the hair, darker or lighter */
    tone: number;
    strength: number;
    /** Half of their height, in decimetres */
    full: number;
    /** How dense they are at the nose, 0 to 1 */
    inner: number;
    /** How much of their height is left at the outer end, 0 to 1 */
    outer: number;
    /** How softly they begin at the nose, 0 to 1: such brows are fuller, too */
    soft?: number;
    /** On the free model: the inner end, how far the arch rises, and the outer end */
    high: readonly [inner: number, arch: number, outer: number];
  };
  /** `strength` is from 0 to 1, `long` in decimetres; `line` darkens the lids' edge. */
  lashes: { strength: number; long: number; line?: number; isUpperOnly?: boolean };
  iris: Colour;
  /** The iris's share of the eye's radius */
  irisSize?: number;
  /** Of the eyes */
  white: Colour;
  /** How strong the lamps are that they mirror, 0 to 1 */
  glint?: number;
  /** Their frame's colour */
  glasses?: Colour;
  top: Garment;
}

const WIDE_EYES = { smile: 0.15, wide: 0.1, lowerDown: 0.2, upperUp: -0.16 };
/** Words open thin lips less, or they wouldn't meet at an "m"; and while the page lets go of a smile, words bring it back. */
const QUIET: Accent = {
  smile_L: { upperUp: -0.1, lowerDown: -0.25 },
  smile_R: { upperUp: -0.1, lowerDown: -0.25 },
  wide: { wide: -0.5, upperUp: -0.4, lowerDown: -0.1 },
  lowerLipDown: { smile: 1.3, upperUp: -0.3, lowerDown: 0.2 },
  pucker: { smile: 0.9, pucker: -0.35 },
  eyeWide_L: WIDE_EYES,
  eyeWide_R: WIDE_EYES,
  // Sad words don't smile: unlike the frown, this lasts while they are spoken.
  browInnerUp: { smile: -0.45, upperUp: -0.15 },
  frown: { smile: 0.7 },
};

export const people: Readonly<Record<string, Person>> = {
  /** Warm and lively */
  maya: {
    race: 'african',
    shape: {
      'macrodetails/african-female-young': 0.62,
      'macrodetails/caucasian-female-young': 0.38,
      'measure/measure-shoulder-decrease': 1,
      'armslegs/*-upperarm-skinny': 1,
      'head/head-oval': 0.35,
      'mouth/mouth-angles-up': 0.3,
      'eyes/*-eye-size-big': 0.7,
      'nose/nose-width2-min': 0.25,
      'eyebrows/eyebrows-angle-up': 0.4,
      'eyes/*-eye-eyefold-concave': 0.25,
    },
    features: {
      roundLids: 1,
      longCorners: 1,
      slimJaw: 0.8,
      shortChin: 0.3,
      slimNeck: 1.4,
      leanNeck: 1.1,
      smallMouth: 0.3,
      softCorners: 0.7,
      highUpperLip: 0.5,
    },
    build: { small: 0.04, near: 0.14 },
    rest: { 'eyebrows-*-inner-up': 0.2 },
    smile: 0.5,
    joy: 0.6,
    teeth: { high: 0.05, fall: 0.5 },
    skin: {
      picture: 'skin-maya',
      tone: [136, 87, 65],
      contrast: 0.6,
      lips: [126, 60, 56],
      blush: 0.4,
      glow: 0.26,
      beard: 0,
    },
    hair: { style: 'curls', colour: [74, 49, 37], contrast: 1, isOverEars: true, shade: 0.3 },
    brows: { tone: 0.85, strength: 0.9, full: 0.027, inner: 0.45, outer: 0.3, high: [7.395, 0.062, 7.358] },
    lashes: { strength: 1, long: 0.085 },
    iris: [48, 29, 17],
    white: [134, 121, 112],
    top: {
      style: 'jumper',
      colour: '#d08f2e',
      neck: { front: -0.1, back: -0.2, slope: 0, round: 1.1 },
      band: 0.15,
      gauge: 1.6,
    },
  },
  /** Calm, with a dry sense of humour */
  leo: {
    race: 'caucasian',
    shape: {
      'macrodetails/caucasian-male-young': 0.75,
      'macrodetails/caucasian-female-young': 0.25,
      'measure/measure-shoulder-decrease': 0.5,
      'armslegs/*-upperarm-skinny': 1,
      'head/head-scale-vert-less': 0.55,
      'forehead/forehead-scale-vert-less': 0.8,
      'head/head-oval': 0.25,
      'head/head-square': 0.2,
      'head/head-scale-horiz-less': 0.25,
      'eyes/*-eye-size-big': 2.2,
      'eyebrows/eyebrows-trans-vert-more': 0.4,
      'eyes/*-eye-height2-max': 0.6,
      'eyes/*-eye-eyefold-concave': 0.35,
      'mouth/mouth-dimples-in': 0.15,
      'chin/chin-bones-in': 0.3,
    },
    features: {
      roundLids: 0.7,
      longCorners: 0.3,
      freshLids: 1.7,
      merryLids: 0.5,
      slimJaw: 0.35,
      slimNeck: 2.5,
      leanNeck: 0.8,
      slimNose: 0.8,
      highNose: 0.3,
      shortNose: 0.4,
      shortChin: 0.5,
      highUpperLip: 0.3,
      smallMouth: 1.5,
      softCorners: 0.6,
      fullLips: 0.65,
    },
    build: { small: 0.1, near: 0.2 },
    rest: {},
    smile: 0.42,
    joy: 0.9,
    accent: QUIET,
    teeth: { high: 0.052, fall: 0.8 },
    skin: {
      picture: 'skin-leo',
      tone: [198, 149, 119],
      contrast: 0.45,
      lips: [170, 86, 78],
      blush: 0.3,
      glow: 0.3,
      beard: 1,
      isEven: true,
    },
    hair: { style: 'quiff', colour: [88, 66, 50], contrast: 1, fade: 0.45 },
    brows: {
      tone: 0.52,
      strength: 0.95,
      full: 0.043,
      inner: 0.4,
      outer: 0.55,
      soft: 0.8,
      high: [7.445, 0.03, 7.43],
    },
    lashes: { strength: 0.8, long: 0.035, line: 0.8, isUpperOnly: true },
    iris: [68, 48, 31],
    irisSize: 0.52,
    white: [157, 143, 134],
    glint: 0.9,
    glasses: [44, 34, 29],
    top: {
      style: 'hoodie',
      colour: '#2f5566',
      tee: '#e4dfd6',
      neck: { front: 0.25, back: 0.05, slope: 0, round: 0.7 },
      open: { front: 0, back: 0.1, slope: 0.65, round: 0.65 },
    },
  },
  /** Cheerful, and quick to react */
  hana: {
    race: 'asian',
    shape: {
      'macrodetails/asian-female-young': 0.4,
      'macrodetails/asian-female-child': 0.6,
      'measure/measure-shoulder-decrease': 1,
      'armslegs/*-upperarm-skinny': 1,
      'head/head-oval': 0.45,
      'head/head-scale-vert-less': 0.3,
      'eyes/*-eye-size-big': 2,
      'chin/chin-triangle': 0.1,
    },
    features: {
      roundLids: 1,
      longCorners: 1,
      freshLids: 1,
      merryLids: 0.45,
      slimJaw: 1.1,
      slimNeck: 1.3,
      leanNeck: 1,
      shortChin: 0.35,
      slimNose: 0.2,
      roundNose: 0.7,
      shortNose: 0.25,
      highNose: 0.2,
      fullCheeks: 0.3,
      smallMouth: 1.3,
      softCorners: 0.7,
      levelCorners: 1,
      fullLips: -0.15,
    },
    rest: {},
    smile: 0.4,
    joy: 0.7,
    accent: { ...QUIET, frown: { smile: 1.3, frown: 0.5, wide: -0.35, lowerDown: -0.4 } },
    teeth: { high: 0.046, fall: 0.9 },
    skin: {
      picture: 'skin-hana',
      tone: [236, 179, 148],
      // One half of the photograph is darker beside the mouth, which makes a smile crooked.
      contrast: 0.1,
      lips: [206, 92, 94],
      blush: 0.6,
      glow: 0.3,
      beard: 0,
      isEven: true,
      contour: 0.3,
    },
    hair: {
      style: 'bob',
      colour: [70, 56, 49],
      contrast: 2.1,
      isOverEars: true,
      shade: 0.3,
    },
    brows: {
      tone: 0.6,
      strength: 0.95,
      full: 0.045,
      inner: 0.6,
      outer: 0.45,
      soft: 0.6,
      high: [7.472, 0.037, 7.426],
    },
    lashes: { strength: 1, long: 0.06, line: 1, isUpperOnly: true },
    iris: [68, 42, 25],
    irisSize: 0.54,
    white: [183, 171, 163],
    glint: 0.9,
    top: {
      style: 'jumper',
      colour: '#a58fd0',
      neck: { front: 0.25, back: 0.1, slope: 0, round: 1 },
    },
  },
};
