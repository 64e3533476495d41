import type { MouthShape } from './mouthShapes.ts';

/** The morph targets of a person's face. Left and right are those of the person. */
export const MORPHS = [
  'blink_L',
  'blink_R',
  'squint_L',
  'squint_R',
  'eyeWide_L',
  'eyeWide_R',
  'browUp',
  'browDown',
  'browInnerUp',
  'smile_L',
  'smile_R',
  'frown',
  'wide',
  'pucker',
  'upperLipUp',
  'lowerLipDown',
] as const;
export type Morph = (typeof MORPHS)[number];
export const LIP_KEYS = ['wide', 'pucker', 'upperLipUp', 'lowerLipDown'] as const;

const createLipShape = (jaw: number, more: Partial<Record<(typeof LIP_KEYS)[number], number>> = {}) => ({
  jaw,
  wide: 0,
  pucker: 0,
  upperLipUp: 0,
  lowerLipDown: 0,
  ...more,
});
export const VISEMES: Readonly<Record<MouthShape, ReturnType<typeof createLipShape>>> = {
  A: createLipShape(1, { wide: 0.08, lowerLipDown: 0.2 }),
  E: createLipShape(0.4, { wide: 0.38, lowerLipDown: 0.3 }),
  I: createLipShape(0.26, { wide: 0.3, lowerLipDown: 0.22 }),
  O: createLipShape(0.62, { pucker: 0.5 }),
  U: createLipShape(0.28, { pucker: 0.7 }),
  M: createLipShape(0, { pucker: 0.08 }),
  F: createLipShape(0.1, { upperLipUp: 0.15 }),
  L: createLipShape(0.42, { wide: 0.12, lowerLipDown: 0.15 }),
  _: createLipShape(0),
};

const NEUTRAL = {
  smile: 0,
  /** An additional smile on one side. */
  smile_L: 0,
  squint: 0,
  browUp: 0,
  browDown: 0,
  browInnerUp: 0,
  eyeWide: 0,
  frown: 0,
  pucker: 0,
  upperLipUp: 0,
  jaw: 0,
  headPitch: 0,
  headYaw: 0,
  headRoll: 0,
  /** How far the eyes look past the camera, in radians. */
  gazePitch: 0,
  gazeYaw: 0,
};
export type Feeling = typeof NEUTRAL;

/** Emotions. They mainly change the eyes and the brows, because the mouth must be free to speak. */
export const FEELINGS = {
  happy: { ...NEUTRAL, smile: 0.2, squint: 0.1, browUp: 0.05 },
  excited: { ...NEUTRAL, smile: 0.36, squint: 0.18, browUp: 0.5, eyeWide: 0.22, jaw: 0.15, headPitch: -0.04 },
  laugh: {
    ...NEUTRAL,
    smile: 0.5,
    squint: 0.55,
    upperLipUp: 0.3,
    jaw: 0.4,
    headPitch: -0.05,
    headRoll: 0.03,
  },
  surprised: { ...NEUTRAL, browUp: 0.9, eyeWide: 0.85, jaw: 0.6, pucker: 0.15, headPitch: -0.05 },
  love: { ...NEUTRAL, smile: 0.32, squint: 0.32, browInnerUp: 0.3, headPitch: 0.02, headRoll: 0.08 },
  thinking: {
    ...NEUTRAL,
    browDown: 0.45,
    smile: 0.05,
    smile_L: 0.1,
    squint: 0.18,
    pucker: 0.1,
    headPitch: -0.06,
    headYaw: 0.11,
    headRoll: -0.06,
    gazePitch: -0.21,
    gazeYaw: 0.42,
  },
  sad: {
    ...NEUTRAL,
    frown: 0.5,
    browInnerUp: 0.8,
    squint: 0.1,
    headPitch: 0.09,
    headRoll: 0.02,
    gazePitch: 0.1,
  },
  cool: {
    ...NEUTRAL,
    smile: 0.14,
    smile_L: 0.14,
    squint: 0.3,
    browDown: 0.14,
    headPitch: -0.05,
    headYaw: -0.05,
    headRoll: 0.04,
  },
} as const satisfies Record<string, Feeling>;
export type FeelingName = keyof typeof FEELINGS;

/** The length of each gesture, in seconds. The models have no arms, so only the head and the face move. */
export const GESTURES = {
  none: 0,
  wave: 1.6,
  cheer: 1.5,
  point: 1.2,
  dance: 3.2,
  shrug: 1.3,
  nod: 1.1,
  clap: 1.6,
  shake: 1.2,
  tilt: 1.4,
} as const;
export type GestureName = keyof typeof GESTURES;

const STILL = { pitch: 0, yaw: 0, roll: 0, smile: 0, browUp: 0, frown: 0 };
type Pose = typeof STILL;

/** `progress` runs from 0 to 1. `strength` rises to 1 in the middle of the gesture, and falls again. */
const POSES: Readonly<Record<GestureName, (progress: number, strength: number) => Partial<Pose>>> = {
  none: () => ({}),
  nod: (at, k) => ({ pitch: 0.07 * Math.sin(4 * Math.PI * at) * k }),
  shake: (at, k) => ({ yaw: 0.1 * Math.sin(5 * Math.PI * at) * k }),
  tilt: (_, k) => ({ roll: 0.12 * k, browUp: 0.3 * k }),
  shrug: (_, k) => ({ roll: -0.08 * k, browUp: 0.6 * k, frown: 0.12 * k }),
  wave: (at, k) => ({ roll: 0.05 * Math.sin(3 * Math.PI * at) * k, smile: 0.15 * k }),
  cheer: (at, k) => ({
    pitch: -0.06 * Math.abs(Math.sin(4 * Math.PI * at)) * k,
    smile: 0.2 * k,
    browUp: 0.5 * k,
  }),
  clap: (at, k) => ({ pitch: 0.035 * Math.sin(6 * Math.PI * at) * k, smile: 0.18 * k }),
  point: (_, k) => ({ yaw: 0.12 * k, browUp: 0.35 * k }),
  dance: (at, k) => ({
    roll: 0.06 * Math.sin(8 * Math.PI * at) * k,
    pitch: 0.03 * Math.abs(Math.sin(8 * Math.PI * at)) * k,
    smile: 0.18 * k,
  }),
};

export function gesturePose(name: GestureName, seconds: number): Pose {
  const length = GESTURES[name];
  if (length === 0) return STILL;
  const progress = seconds / length;
  return { ...STILL, ...POSES[name](progress, Math.sin(Math.PI * Math.min(1, progress))) };
}
