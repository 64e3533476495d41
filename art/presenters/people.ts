import type { MorphTargetWeights } from './body.ts';
import type { FaceShapeWeights } from './features.ts';
import type { ExtraMuscles } from './muscles.ts';
import type { Style } from './hairStyles.ts';

type Colour = readonly [red: number, green: number, blue: number];

/**
 * The shape of a neckline. Its heights at the front and at the back are in decimetres. `vShapeStrength` and
 * `uShapeStrength` are how much it looks like a V and like a U.
 */
export interface NecklineShape {
  heightAboveCollarBones: number;
  heightAboveNape: number;
  vShapeStrength: number;
  uShapeStrength: number;
}

export interface Garment {
  style: 'jumper' | 'hoodie';
  colour: string;
  /** The colour of the T-shirt under a hoodie. */
  shirtColour?: string;
  /** The neckline of the innermost garment. */
  innerNeckline: NecklineShape;
  /** The neckline of a hoodie. */
  outerNeckline?: NecklineShape;
  /** The width of the band around the neck, in decimetres. */
  collarWidth?: number;
  /** How fine the stitches are: 1 is the usual size, 2 half of it. */
  stitchDensity?: number;
}

export interface PresenterAppearance {
  /** Chooses the base model's version of the facial expressions. */
  ethnicity: 'african' | 'asian' | 'caucasian';
  /**
   * The base model's morph targets for the shape of body and face. The weights of those in `macrodetails`
   * add up to 1.
   */
  shape: MorphTargetWeights;
  faceShape?: FaceShapeWeights;
  /** Changes the body below the head: by how much it is smaller, and how far it is raised, in decimetres. */
  bodyCorrection?: { shrinkShare: number; raisedByDecimetres: number };
  /** The facial expression at rest. It is friendly. */
  restingExpression: MorphTargetWeights;
  /** How much the mouth smiles at rest. */
  mouthSmile: number;
  /** How much cheeks and lower eyelids smile at rest. */
  eyeSmile: number;
  /** How this person's face moves differently from others. */
  extraMuscles?: ExtraMuscles;
  teeth: {
    /** How much further than usual the upper lip covers the teeth, in decimetres. */
    heightHiddenByLip: number;
    /**
     * How much the upper teeth move down with the jaw, from 0 to 1. They are hidden while the mouth is nearly
     * closed, where a thin strip of them would look wrong, and visible when it is open.
     */
    jawShare: number;
  };
  /** `loveBlush` is how red the cheeks get in the feeling "love". */
  skin: {
    /** The name of the base model's photo of this skin, in `human/`. */
    photo: string;
    tone: Colour;
    contrast: number;
    lips: Colour;
    blush: number;
    loveBlush: number;
    beard: number;
    /** The skin has no blotches. */
    isEven?: boolean;
    /** How much the bridge of the nose is emphasised by light and shade, from 0 to 1. */
    noseContour?: number;
  };
  /**
   * `faceShadow` is how much of the hair's shadow falls on the face, from 0 to 1. `fadeHeight` is the height
   * in decimetres over which cropped sides fade into the skin.
   */
  hair: {
    style: Style;
    colour: Colour;
    contrast: number;
    isOverEars?: boolean;
    faceShadow?: number;
    fadeHeight?: number;
  };
  brows: {
    /** The brows' brightness, as a multiple of the hair's. */
    brightness: number;
    opacity: number;
    /** Half of the brows' height, in decimetres. */
    halfHeight: number;
    /** How dense the brows are near the nose, from 0 to 1. */
    innerDensity: number;
    /** The height at the outer end, as a share of the full height. */
    outerHeight: number;
    /** How soft the brows' start near the nose is, from 0 to 1. Soft brows are also fuller. */
    softness?: number;
    /**
     * The brow's height on the base model, at its inner and at its outer end. `arch`: how far the brow rises
     * above the straight line between both ends.
     */
    heights: readonly [inner: number, arch: number, outer: number];
  };
  /** `length` is in decimetres. `lidLine` is how dark the eyelids' edges are, from 0 to 1. */
  lashes: { opacity: number; length: number; lidLine?: number; isUpperOnly?: boolean };
  iris: Colour;
  /** The radius of the iris, as a share of the eyeball's radius. */
  irisSize?: number;
  /** The colour of the white of the eyes. */
  eyeWhite: Colour;
  /** The brightness of the reflections in the eyes, from 0 to 1. */
  glint?: number;
  /** The colour of the glasses' frame. Without it, the person wears none. */
  glasses?: Colour;
  garment: Garment;
}

const WIDE_EYES = { smile: 0.15, wide: 0.1, loweredLowerLip: 0.2, raisedUpperLip: -0.16 };
/**
 * Corrections for faces with thin lips. Speech opens thin lips less: otherwise they wouldn't meet at an "m".
 * The page weakens a smile while the presenter speaks, so the mouth shapes of speech add some smile again.
 */
const THIN_LIP_MUSCLES: ExtraMuscles = {
  smile_L: { raisedUpperLip: -0.1, loweredLowerLip: -0.25 },
  smile_R: { raisedUpperLip: -0.1, loweredLowerLip: -0.25 },
  wide: { wide: -0.5, raisedUpperLip: -0.4, loweredLowerLip: -0.1 },
  lowerLipDown: { smile: 1.3, raisedUpperLip: -0.3, loweredLowerLip: 0.2 },
  pucker: { smile: 0.9, pucker: -0.35 },
  eyeWide_L: WIDE_EYES,
  eyeWide_R: WIDE_EYES,
  // Keeps a sad face from smiling while the presenter speaks. The page weakens `frown` during speech, but not
  // this morph.
  browInnerUp: { smile: -0.45, raisedUpperLip: -0.15 },
  frown: { smile: 0.7 },
};

export const people: Readonly<Record<string, PresenterAppearance>> = {
  /** The presenter Maya: warm and lively. */
  maya: {
    ethnicity: 'african',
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
    faceShape: {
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
    bodyCorrection: { shrinkShare: 0.04, raisedByDecimetres: 0.14 },
    restingExpression: { 'eyebrows-*-inner-up': 0.2 },
    mouthSmile: 0.5,
    eyeSmile: 0.6,
    teeth: { heightHiddenByLip: 0.05, jawShare: 0.5 },
    skin: {
      photo: 'skin-maya',
      tone: [136, 87, 65],
      contrast: 0.6,
      lips: [126, 60, 56],
      blush: 0.4,
      loveBlush: 0.26,
      beard: 0,
    },
    hair: { style: 'curls', colour: [74, 49, 37], contrast: 1, isOverEars: true, faceShadow: 0.3 },
    brows: {
      brightness: 0.85,
      opacity: 0.9,
      halfHeight: 0.027,
      innerDensity: 0.45,
      outerHeight: 0.3,
      heights: [7.395, 0.062, 7.358],
    },
    lashes: { opacity: 1, length: 0.085 },
    iris: [48, 29, 17],
    eyeWhite: [134, 121, 112],
    garment: {
      style: 'jumper',
      colour: '#d08f2e',
      innerNeckline: {
        heightAboveCollarBones: -0.1,
        heightAboveNape: -0.2,
        vShapeStrength: 0,
        uShapeStrength: 1.1,
      },
      collarWidth: 0.15,
      stitchDensity: 1.6,
    },
  },
  /** The presenter Leo: calm, with a dry sense of humour. */
  leo: {
    ethnicity: 'caucasian',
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
    faceShape: {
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
    bodyCorrection: { shrinkShare: 0.1, raisedByDecimetres: 0.2 },
    restingExpression: {},
    mouthSmile: 0.42,
    eyeSmile: 0.9,
    extraMuscles: THIN_LIP_MUSCLES,
    teeth: { heightHiddenByLip: 0.052, jawShare: 0.8 },
    skin: {
      photo: 'skin-leo',
      tone: [198, 149, 119],
      contrast: 0.45,
      lips: [170, 86, 78],
      blush: 0.3,
      loveBlush: 0.3,
      beard: 1,
      isEven: true,
    },
    hair: { style: 'quiff', colour: [88, 66, 50], contrast: 1, fadeHeight: 0.45 },
    brows: {
      brightness: 0.52,
      opacity: 0.95,
      halfHeight: 0.043,
      innerDensity: 0.4,
      outerHeight: 0.55,
      softness: 0.8,
      heights: [7.445, 0.03, 7.43],
    },
    lashes: { opacity: 0.8, length: 0.035, lidLine: 0.8, isUpperOnly: true },
    iris: [68, 48, 31],
    irisSize: 0.52,
    eyeWhite: [157, 143, 134],
    glint: 0.9,
    glasses: [44, 34, 29],
    garment: {
      style: 'hoodie',
      colour: '#2f5566',
      shirtColour: '#e4dfd6',
      innerNeckline: {
        heightAboveCollarBones: 0.25,
        heightAboveNape: 0.05,
        vShapeStrength: 0,
        uShapeStrength: 0.7,
      },
      outerNeckline: {
        heightAboveCollarBones: 0,
        heightAboveNape: 0.1,
        vShapeStrength: 0.65,
        uShapeStrength: 0.65,
      },
    },
  },
  /** The presenter Hana: cheerful and quick to react. */
  hana: {
    ethnicity: 'asian',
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
    faceShape: {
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
    restingExpression: {},
    mouthSmile: 0.4,
    eyeSmile: 0.7,
    extraMuscles: {
      ...THIN_LIP_MUSCLES,
      frown: { smile: 1.3, frown: 0.5, wide: -0.35, loweredLowerLip: -0.4 },
    },
    teeth: { heightHiddenByLip: 0.046, jawShare: 0.9 },
    skin: {
      photo: 'skin-hana',
      tone: [236, 179, 148],
      // Low, because one half of the photo is darker beside the mouth. That would make a smile look crooked.
      contrast: 0.1,
      lips: [206, 92, 94],
      blush: 0.6,
      loveBlush: 0.3,
      beard: 0,
      isEven: true,
      noseContour: 0.3,
    },
    hair: {
      style: 'bob',
      colour: [70, 56, 49],
      contrast: 2.1,
      isOverEars: true,
      faceShadow: 0.3,
    },
    brows: {
      brightness: 0.6,
      opacity: 0.95,
      halfHeight: 0.045,
      innerDensity: 0.6,
      outerHeight: 0.45,
      softness: 0.6,
      heights: [7.472, 0.037, 7.426],
    },
    lashes: { opacity: 1, length: 0.06, lidLine: 1, isUpperOnly: true },
    iris: [68, 42, 25],
    irisSize: 0.54,
    eyeWhite: [183, 171, 163],
    glint: 0.9,
    garment: {
      style: 'jumper',
      colour: '#a58fd0',
      innerNeckline: {
        heightAboveCollarBones: 0.25,
        heightAboveNape: 0.1,
        vShapeStrength: 0,
        uShapeStrength: 1,
      },
    },
  },
};
