import type { Weights } from './body.ts';
import type { Features } from './features.ts';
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

interface Strands {
  style: string;
  /** 0 to 1 */
  strength: number;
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
  /** `line` darkens the lids' edge. */
  lashes: Strands & { line?: number; long: number; isUpperOnly?: boolean };
  iris: Colour;
  /** Of the eyes */
  white: Colour;
  /** How strong the lamps are that they mirror, 0 to 1 */
  glint?: number;
  top: Garment;
}

export const people: Readonly<Record<string, Person>> = {
  /** Warm and lively */
  maya: {
    race: 'african',
    shape: {
      'macrodetails/african-female-young': 0.62,
      'macrodetails/caucasian-female-young': 0.38,
      'measure/measure-shoulder-decrease': 0.5,
      'armslegs/*-upperarm-skinny': 1,
      'head/head-oval': 0.35,
      'mouth/mouth-angles-up': 0.3,
      'eyes/*-eye-size-big': 0.25,
      'nose/nose-width2-min': 0.25,
      'eyebrows/eyebrows-angle-up': 0.4,
    },
    features: {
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
    skin: {
      picture: 'skin-maya',
      tone: [150, 100, 77],
      contrast: 0.6,
      lips: [146, 70, 64],
      blush: 0.4,
      glow: 0.18,
      beard: 0,
    },
    hair: { style: 'curls', colour: [74, 49, 37], contrast: 1, isOverEars: true, shade: 0.3 },
    brows: { tone: 0.85, strength: 0.9, full: 0.027, inner: 0.45, outer: 0.3, high: [7.395, 0.062, 7.358] },
    lashes: { style: 'eyelashes02', strength: 0.75, long: 0.32 },
    iris: [48, 29, 17],
    white: [164, 150, 140],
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
      'mouth/mouth-angles-up': 0.15,
      'head/head-scale-vert-less': 0.2,
      'forehead/forehead-scale-vert-less': 1.2,
      'eyes/*-eye-size-big': 1.3,
      'eyebrows/eyebrows-trans-vert-more': 0.4,
      'eyes/*-eye-height2-max': 0.65,
    },
    features: {
      slimJaw: 0.35,
      slimNeck: 1.7,
      leanNeck: 1.4,
      slimNose: 0.8,
      highNose: 0.3,
      shortNose: 0.25,
      shortChin: 0.6,
      highUpperLip: 0.75,
      smallMouth: 1.1,
      softCorners: 1,
      fullLips: -0.2,
    },
    build: { small: 0.13, near: 0.2 },
    rest: { 'eye-*-opened-up': 0.1 },
    smile: 0.42,
    joy: 0.9,
    skin: {
      picture: 'skin-leo',
      tone: [198, 149, 119],
      contrast: 0.45,
      lips: [176, 108, 95],
      blush: 0.35,
      glow: 0.22,
      beard: 1,
    },
    hair: { style: 'quiff', colour: [104, 81, 64], contrast: 1, fade: 0.45 },
    brows: {
      tone: 0.52,
      strength: 0.95,
      full: 0.037,
      inner: 0.4,
      outer: 0.55,
      soft: 0.8,
      high: [7.46, 0.034, 7.44],
    },
    lashes: { style: 'eyelashes02', strength: 0.2, long: 0.2, line: 0.5, isUpperOnly: true },
    iris: [52, 37, 25],
    white: [166, 152, 143],
    glint: 0.6,
    top: {
      style: 'hoodie',
      colour: '#2f5566',
      tee: '#e4dfd6',
      neck: { front: 0.25, back: 0.05, slope: 0, round: 0.7 },
      open: { front: -0.1, back: 0.05, slope: 0.65, round: 0.65 },
    },
  },
  /** Cheerful, and quick to react */
  hana: {
    race: 'asian',
    shape: {
      'macrodetails/asian-female-young': 1,
      'measure/measure-shoulder-decrease': 0.5,
      'armslegs/*-upperarm-skinny': 1,
      'head/head-oval': 0.45,
      'head/head-scale-vert-less': 0.25,
      'eyes/*-eye-size-big': 1.3,
      'eyes/*-eye-height2-max': 0.25,
    },
    features: {
      slimJaw: 0.9,
      slimNeck: 1.3,
      leanNeck: 1,
      shortChin: 0.1,
      slimNose: 0.55,
      shortNose: 0.7,
      highNose: 0.7,
      fullCheeks: 0.7,
      fullLips: -0.1,
      thinLowerLip: 0.9,
      smallMouth: 1.4,
      softCorners: 1,
    },
    rest: { 'eye-*-opened-up': 0.4 },
    smile: 0.45,
    joy: 0.2,
    skin: {
      picture: 'skin-hana',
      tone: [232, 176, 149],
      // One half of the photograph is darker beside the mouth, which makes a smile crooked.
      contrast: 0.1,
      lips: [200, 104, 102],
      blush: 0.7,
      glow: 0.18,
      beard: 0,
      isEven: true,
    },
    hair: { style: 'bob', colour: [98, 70, 56], contrast: 1.1, isOverEars: true, shade: 0.2 },
    brows: { tone: 0.8, strength: 0.85, full: 0.043, inner: 0.45, outer: 0.45, high: [7.45, 0.04, 7.41] },
    lashes: { style: 'eyelashes02', strength: 0.5, long: 0.2, line: 1, isUpperOnly: true },
    iris: [62, 39, 25],
    white: [192, 181, 173],
    top: {
      style: 'jumper',
      colour: '#a58fd0',
      neck: { front: 0.25, back: 0.1, slope: 0, round: 1 },
    },
  },
};
