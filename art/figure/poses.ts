/*
 * Supplies postures as plain data: a table of fixed ones, and a function that computes a running
 * one for any moment. The table entries start from the standing posture and replace only what
 * differs, while the running posture is built entirely from sines and cosines of one phase. The
 * left side has negative x, and +z is ahead.
 */
import type { Point } from '../studio/solids.ts';

/**
 * A figure's posture: the positions of its hands and feet in its own coordinates, and the rotation of its
 * upper body and head in degrees. `lift` raises the whole figure.
 */
export interface Stance {
  leftHand: Point;
  rightHand: Point;
  leftFoot: Point;
  rightFoot: Point;
  bodyTurn: Point;
  headTurn: Point;
  /**
   * Can be negative: `sit` lowers the figure with -0.38.
   */
  lift: number;
}

export type Pose =
  | 'stand'
  | 'wave'
  | 'cheer'
  | 'run'
  | 'jump'
  | 'sit'
  | 'point'
  | 'hold'
  | 'push'
  | 'climb'
  | 'fall'
  | 'throw'
  | 'hug'
  | 'proud'
  | 'shrug'
  | 'fly'
  | 'ride'
  | 'pull';

/**
 * The spreads below copy only one level deep, so poses share these arrays. Changing a coordinate
 * of `POSES.wave.leftFoot` in place would also move that foot in `stand`.
 */
const STAND: Stance = {
  leftHand: [-0.88, 0.78, 0.15],
  rightHand: [0.88, 0.78, 0.15],
  leftFoot: [-0.3, 0, 0],
  rightFoot: [0.3, 0, 0],
  bodyTurn: [0, 0, 0],
  headTurn: [0, 0, 0],
  lift: 0,
};

/**
 * The `Record` type makes a new `Pose` fail to compile until it has an entry here. An override
 * replaces a whole point, never a single coordinate.
 */
export const POSES: Record<Pose, Stance> = {
  stand: STAND,
  wave: { ...STAND, rightHand: [1.32, 1.95, 0.25], headTurn: [0, 0, 6] },
  cheer: { ...STAND, leftHand: [-1.3, 2.15, 0.2], rightHand: [1.3, 2.15, 0.2], headTurn: [-8, 0, 0] },
  run: {
    ...STAND,
    leftHand: [-0.75, 1.15, 0.75],
    rightHand: [0.95, 1.0, -0.55],
    leftFoot: [-0.28, 0.4, -0.75],
    rightFoot: [0.28, 0.15, 0.7],
    bodyTurn: [14, 0, 0],
    headTurn: [-10, 0, 0],
    lift: 0.1,
  },
  jump: {
    ...STAND,
    leftHand: [-1.25, 1.95, 0.3],
    rightHand: [1.25, 1.95, 0.3],
    leftFoot: [-0.55, 0.25, -0.3],
    rightFoot: [0.5, 0.05, 0.35],
    bodyTurn: [-4, 0, 0],
  },
  sit: { ...STAND, leftFoot: [-0.38, 0.28, 0.85], rightFoot: [0.38, 0.28, 0.85], lift: -0.38 },
  point: { ...STAND, rightHand: [1.5, 1.35, 0.5], headTurn: [0, 12, 0] },
  hold: { ...STAND, leftHand: [-0.42, 1.02, 0.95], rightHand: [0.42, 1.02, 0.95] },
  push: {
    ...STAND,
    leftHand: [-0.5, 1.25, 1.1],
    rightHand: [0.5, 1.25, 1.1],
    rightFoot: [0.3, 0, -0.6],
    bodyTurn: [18, 0, 0],
    headTurn: [-14, 0, 0],
  },
  pull: {
    ...STAND,
    leftHand: [-0.35, 1.0, 1.0],
    rightHand: [0.35, 1.1, 1.0],
    leftFoot: [-0.3, 0, 0.65],
    rightFoot: [0.3, 0, 0.25],
    bodyTurn: [-24, 0, 0],
    headTurn: [12, 0, 0],
  },
  climb: {
    ...STAND,
    leftHand: [-0.65, 2.2, 0.85],
    rightHand: [0.7, 1.35, 0.9],
    leftFoot: [-0.35, 0.1, 0.4],
    rightFoot: [0.4, 0.5, 0.5],
    headTurn: [-14, 0, 0],
  },
  fall: {
    ...STAND,
    leftHand: [-1.4, 1.9, 0.3],
    rightHand: [1.45, 1.7, 0.3],
    leftFoot: [-0.7, 0.25, 0.5],
    rightFoot: [0.75, 0.4, 0.4],
    headTurn: [8, 0, -8],
  },
  throw: {
    ...STAND,
    leftHand: [-0.95, 1.3, 0.7],
    rightHand: [1.3, 2.1, -0.35],
    leftFoot: [-0.35, 0, 0.5],
    rightFoot: [0.35, 0, -0.4],
    bodyTurn: [-6, -14, -6],
  },
  hug: { ...STAND, leftHand: [-1.15, 1.3, 0.8], rightHand: [1.15, 1.3, 0.8] },
  proud: {
    ...STAND,
    leftHand: [-0.68, 0.72, 0.32],
    rightHand: [0.68, 0.72, 0.32],
    leftFoot: [-0.4, 0, 0],
    rightFoot: [0.4, 0, 0],
    bodyTurn: [-4, 0, 0],
  },
  shrug: { ...STAND, leftHand: [-1.1, 1.25, 0.45], rightHand: [1.1, 1.25, 0.45], headTurn: [0, 0, 10] },
  fly: {
    ...STAND,
    leftHand: [-0.85, 0.8, -0.3],
    rightHand: [0.75, 2.6, 0.9],
    leftFoot: [-0.25, -0.1, -0.3],
    rightFoot: [0.25, 0.15, -0.3],
    headTurn: [-25, 0, 0],
  },
  ride: {
    ...STAND,
    leftHand: [-0.45, 1.05, 0.95],
    rightHand: [0.45, 1.05, 0.95],
    leftFoot: [-0.75, -0.05, 0.35],
    rightFoot: [0.75, -0.05, 0.35],
    lift: 0,
  },
};

/**
 * Returns a figure's posture while it runs towards +z. While `stepPhase` grows by 1, the figure takes one
 * step with each leg. Then its posture is the same again.
 */
export function getRunningStance(stepPhase: number): Stance {
  const foot = (phase: number, x: number): Point => {
    const angle = phase * 2 * Math.PI;
    // In the first half of a cycle, `Math.max` keeps the foot at height 0.1 while it slides back
    // from z 0.85 to -0.85. In the second half it swings forward, highest at phase 0.75: 0.1 +
    // 0.62 = 0.72.
    return [x, 0.1 + 0.62 * Math.max(0, -Math.sin(angle)), 0.85 * Math.cos(angle)];
  };
  const armSwing = Math.cos(stepPhase * 2 * Math.PI);
  // The right foot is half a cycle ahead, and each hand swings against the foot on its side: at
  // phase 0 the left foot is at z 0.85, the left hand at -0.8. `Math.abs` makes `lift` peak twice
  // per cycle, with 0.22 whenever the feet pass each other.
  return {
    leftHand: [-0.85, 1.1 - 0.15 * armSwing, -0.8 * armSwing],
    rightHand: [0.85, 1.1 + 0.15 * armSwing, 0.8 * armSwing],
    leftFoot: foot(stepPhase, -0.28),
    rightFoot: foot(stepPhase + 0.5, 0.28),
    bodyTurn: [16, 10 * armSwing, 0],
    headTurn: [-10, -8 * armSwing, 0],
    lift: 0.06 + 0.16 * Math.abs(Math.sin(stepPhase * 2 * Math.PI)),
  };
}
