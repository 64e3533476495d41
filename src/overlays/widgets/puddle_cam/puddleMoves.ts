import type { MouthShape } from './mouthShapes.ts';
import { smoothstep } from './character.ts';

interface Emote {
  /** The height and the size of the eyes; 1 is normal. */
  ey: number;
  es: number;
  mode: 'normal' | 'arc' | 'heart' | 'shades';
  /** How red the cheeks are. */
  ch: number;
  /** How far the mouth is open while Puddle is silent. */
  mr: number;
  /** The mouth: 1 for a smile, -1 for a frown. */
  sm: number;
  /** How far the crest rises. If this is negative, it hangs down. */
  cr: number;
  /** Makes the colors warmer. If this is negative, they become paler. */
  tn: number;
  /** How strongly the whole body shakes. */
  wb: number;
}
const createEmote = (
  mode: Emote['mode'],
  [eyeHeight, eyeSize, blush, restingMouth, smile, crestLift, warmth, wobble]: [
    number,
    number,
    number,
    number,
    number,
    number,
    number,
    number,
  ],
): Emote => ({
  mode,
  ey: eyeHeight,
  es: eyeSize,
  ch: blush,
  mr: restingMouth,
  sm: smile,
  cr: crestLift,
  tn: warmth,
  wb: wobble,
});

export const EMOTES = {
  happy: createEmote('normal', [1, 1, 0.8, 0.38, 1, 0, 0, 0]),
  excited: createEmote('normal', [1, 1.14, 0.95, 0.45, 1, 0.18, 0.12, 0.4]),
  laugh: createEmote('arc', [1, 1, 0.95, 0.7, 1, 0.1, 0.08, 1]),
  surprised: createEmote('normal', [1.15, 1.24, 0.4, 0.62, 0, 0.32, 0.05, 0]),
  love: createEmote('heart', [1, 1.12, 1, 0.3, 1, 0.08, 0.06, 0.25]),
  thinking: createEmote('normal', [0.82, 0.96, 0.45, 0, 0.3, -0.05, 0, 0]),
  sad: createEmote('normal', [0.78, 0.95, 0.25, 0, -1, -0.35, -0.25, 0]),
  cool: createEmote('shades', [1, 1, 0.5, 0, 0.6, 0.12, 0, 0]),
} as const satisfies Record<string, Emote>;
export type EmoteName = keyof typeof EMOTES;
export const MIXED_FIELDS = ['ey', 'es', 'ch', 'mr', 'sm', 'cr', 'tn', 'wb'] as const;
export type MixedEmote = Record<(typeof MIXED_FIELDS)[number], number>;

/** How far the mouth opens for each shape, and how wide it is. */
export const VISEMES: Readonly<Record<MouthShape, readonly [open: number, wide: number]>> = {
  A: [1, 1],
  E: [0.55, 1.25],
  I: [0.35, 1.15],
  O: [0.85, 0.72],
  U: [0.45, 0.56],
  M: [0, 0.92],
  F: [0.16, 1.05],
  L: [0.5, 1],
  _: [0, 1],
};

/** The length of each gesture, in seconds. */
export const GESTURES = {
  none: 0,
  wave: 2.2,
  cheer: 1.7,
  point: 1.6,
  dance: 3.2,
  shrug: 1.3,
  nod: 1.1,
  clap: 1.8,
} as const;
export type GestureName = keyof typeof GESTURES;

/** Left and right are those of the viewer. `weight` is how strongly the whole gesture shows. */
const RESTING_POSE = {
  leftArmRaise: 0,
  leftArmSwing: 0,
  rightArmRaise: 0,
  rightArmSwing: 0,
  hop: 0,
  sway: 0,
  turn: 0,
  nod: 0,
  squash: 0,
  weight: 0,
};
export type Pose = typeof RESTING_POSE;

const TURN = 2 * Math.PI;
const wave = (rate: number, t: number) => Math.sin(rate * TURN * t);

const POSES: Readonly<Record<GestureName, (t: number, length: number) => Partial<Pose>>> = {
  none: () => ({}),
  wave: (t) => ({
    leftArmRaise: -2.05 + 0.32 * wave(2.2, t),
    leftArmSwing: -0.35,
    sway: 0.05 * wave(1.1, t),
    turn: 0.12,
  }),
  cheer: (t) => ({
    leftArmRaise: -2.25 + 0.14 * wave(3, t),
    rightArmRaise: 2.25 - 0.14 * wave(3, t),
    leftArmSwing: -0.3,
    rightArmSwing: -0.3,
    hop: 0.16 * Math.max(0, wave(1.25, t)),
    squash: -0.06 * wave(2.5, t),
  }),
  point: () => ({ rightArmRaise: 1.25, rightArmSwing: -1.05, turn: -0.18, nod: 0.06 }),
  dance: (t) => ({
    sway: 0.16 * wave(1.5, t),
    turn: 0.35 * wave(0.75, t),
    leftArmRaise: -1.4 - 0.7 * wave(1.5, t),
    rightArmRaise: 1.4 - 0.7 * wave(1.5, t),
    hop: 0.08 * Math.abs(wave(1.5, t)),
    squash: 0.05 * wave(3, t),
  }),
  shrug: (t) => ({
    leftArmRaise: -1.05,
    rightArmRaise: 1.05,
    leftArmSwing: -0.5,
    rightArmSwing: -0.5,
    squash: 0.06 * Math.sin(Math.min(1, t / 0.4) * Math.PI),
    nod: -0.06,
    sway: 0.05,
  }),
  nod: (t, length) => ({ nod: 0.14 * wave(2.2, t) * Math.max(0, 1 - t / length) }),
  clap(t) {
    const closed = (wave(3.2, t) + 1) / 2;
    return {
      leftArmSwing: -0.8,
      rightArmSwing: -0.8,
      leftArmRaise: -0.15 + 0.75 * closed,
      rightArmRaise: 0.15 - 0.75 * closed,
      squash: 0.03 * closed,
    };
  },
};

export function gesturePose(name: GestureName, gestureSeconds: number): Pose {
  const length = GESTURES[name];
  if (length === 0) return RESTING_POSE;
  const weight = smoothstep(0, 0.22, gestureSeconds) * smoothstep(0, 0.3, length - gestureSeconds);
  return { ...RESTING_POSE, ...POSES[name](gestureSeconds, length), weight };
}
