import type { Point } from '../studio/solids.ts';

/**
 * A figure's posture, in its own coordinates. `left` and `right` are the positions of the hands. `lean`
 * rotates the upper body and `nod` the head, in degrees. `lift` raises the whole figure.
 */
export interface Stance {
  left: Point;
  right: Point;
  leftFoot: Point;
  rightFoot: Point;
  lean: Point;
  nod: Point;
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

const STAND: Stance = {
  left: [-0.88, 0.78, 0.15],
  right: [0.88, 0.78, 0.15],
  leftFoot: [-0.3, 0, 0],
  rightFoot: [0.3, 0, 0],
  lean: [0, 0, 0],
  nod: [0, 0, 0],
  lift: 0,
};

export const POSES: Record<Pose, Stance> = {
  stand: STAND,
  wave: { ...STAND, right: [1.32, 1.95, 0.25], nod: [0, 0, 6] },
  cheer: { ...STAND, left: [-1.3, 2.15, 0.2], right: [1.3, 2.15, 0.2], nod: [-8, 0, 0] },
  run: {
    ...STAND,
    left: [-0.75, 1.15, 0.75],
    right: [0.95, 1.0, -0.55],
    leftFoot: [-0.28, 0.4, -0.75],
    rightFoot: [0.28, 0.15, 0.7],
    lean: [14, 0, 0],
    nod: [-10, 0, 0],
    lift: 0.1,
  },
  jump: {
    ...STAND,
    left: [-1.25, 1.95, 0.3],
    right: [1.25, 1.95, 0.3],
    leftFoot: [-0.55, 0.25, -0.3],
    rightFoot: [0.5, 0.05, 0.35],
    lean: [-4, 0, 0],
  },
  sit: { ...STAND, leftFoot: [-0.38, 0.28, 0.85], rightFoot: [0.38, 0.28, 0.85], lift: -0.38 },
  point: { ...STAND, right: [1.5, 1.35, 0.5], nod: [0, 12, 0] },
  hold: { ...STAND, left: [-0.42, 1.02, 0.95], right: [0.42, 1.02, 0.95] },
  push: {
    ...STAND,
    left: [-0.5, 1.25, 1.1],
    right: [0.5, 1.25, 1.1],
    rightFoot: [0.3, 0, -0.6],
    lean: [18, 0, 0],
    nod: [-14, 0, 0],
  },
  pull: {
    ...STAND,
    left: [-0.35, 1.0, 1.0],
    right: [0.35, 1.1, 1.0],
    leftFoot: [-0.3, 0, 0.65],
    rightFoot: [0.3, 0, 0.25],
    lean: [-24, 0, 0],
    nod: [12, 0, 0],
  },
  climb: {
    ...STAND,
    left: [-0.65, 2.2, 0.85],
    right: [0.7, 1.35, 0.9],
    leftFoot: [-0.35, 0.1, 0.4],
    rightFoot: [0.4, 0.5, 0.5],
    nod: [-14, 0, 0],
  },
  fall: {
    ...STAND,
    left: [-1.4, 1.9, 0.3],
    right: [1.45, 1.7, 0.3],
    leftFoot: [-0.7, 0.25, 0.5],
    rightFoot: [0.75, 0.4, 0.4],
    nod: [8, 0, -8],
  },
  throw: {
    ...STAND,
    left: [-0.95, 1.3, 0.7],
    right: [1.3, 2.1, -0.35],
    leftFoot: [-0.35, 0, 0.5],
    rightFoot: [0.35, 0, -0.4],
    lean: [-6, -14, -6],
  },
  hug: { ...STAND, left: [-1.15, 1.3, 0.8], right: [1.15, 1.3, 0.8] },
  proud: {
    ...STAND,
    left: [-0.68, 0.72, 0.32],
    right: [0.68, 0.72, 0.32],
    leftFoot: [-0.4, 0, 0],
    rightFoot: [0.4, 0, 0],
    lean: [-4, 0, 0],
  },
  shrug: { ...STAND, left: [-1.1, 1.25, 0.45], right: [1.1, 1.25, 0.45], nod: [0, 0, 10] },
  fly: {
    ...STAND,
    left: [-0.85, 0.8, -0.3],
    right: [0.75, 2.6, 0.9],
    leftFoot: [-0.25, -0.1, -0.3],
    rightFoot: [0.25, 0.15, -0.3],
    nod: [-25, 0, 0],
  },
  ride: {
    ...STAND,
    left: [-0.45, 1.05, 0.95],
    right: [0.45, 1.05, 0.95],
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
    return [x, 0.1 + 0.62 * Math.max(0, -Math.sin(angle)), 0.85 * Math.cos(angle)];
  };
  const armSwing = Math.cos(stepPhase * 2 * Math.PI);
  return {
    left: [-0.85, 1.1 - 0.15 * armSwing, -0.8 * armSwing],
    right: [0.85, 1.1 + 0.15 * armSwing, 0.8 * armSwing],
    leftFoot: foot(stepPhase, -0.28),
    rightFoot: foot(stepPhase + 0.5, 0.28),
    lean: [16, 10 * armSwing, 0],
    nod: [-10, -8 * armSwing, 0],
    lift: 0.06 + 0.16 * Math.abs(Math.sin(stepPhase * 2 * Math.PI)),
  };
}
