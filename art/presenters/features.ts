import { bellCurve, mix, smoothstep } from './curves.ts';
import type { Vector } from './human.ts';

/**
 * Moves a point of the face. The parameters are its position on the base model, where every person's nose is
 * at the same place. The left side has a positive x, the right side a negative one.
 */
type FaceShape = (x: number, y: number, z: number) => Vector;

/**
 * On the base model, in decimetres: the highest point of the upper eyelid's edge. x is the distance from the
 * middle of the face.
 */
const UPPER_EYELID = { x: 0.325, y: 7.333 };
/** The lowest point of the lower eyelid's edge. */
const LOWER_EYELID = { x: 0.33, y: 7.2405 };
/** The foremost point of the eyelids' rims: the narrow surfaces between the eyeball and the lashes. */
const EYELID_RIM = { x: 0.31, z: 1.377 };

/** Returns the height of the upper and the lower eyelid's edge on the base model. */
export const getEyelidEdgeHeights = (distanceFromFaceMiddle: number): [upper: number, lower: number] => [
  UPPER_EYELID.y - 2.3 * (distanceFromFaceMiddle - UPPER_EYELID.x) ** 2,
  LOWER_EYELID.y +
    (distanceFromFaceMiddle < LOWER_EYELID.x ? 1.2 : 2.9) * (distanceFromFaceMiddle - LOWER_EYELID.x) ** 2,
];
/**
 * Returns the z of the middle of the eyelids' rims, in decimetres. 0.015 behind it the eyelids touch the
 * eyeball, 0.02 in front of it the lashes grow.
 */
export const getEyelidRimDepth = (distanceFromFaceMiddle: number) =>
  EYELID_RIM.z -
  (distanceFromFaceMiddle < EYELID_RIM.x ? 2 : 3.3) * (distanceFromFaceMiddle - EYELID_RIM.x) ** 2;
/** Returns where a point lies on an eyelid's rim: 0 at the eyeball, 1 at the lashes. */
const getPositionOnEyelidRim = (x: number, z: number) =>
  smoothstep(-0.012, 0.012, z - getEyelidRimDepth(Math.abs(x)));
/** Returns how far the lower eyelid hangs down at a point, most in its middle. This makes its rim visible. */
export const getLowerEyelidDrop = (x: number, y: number, z: number) =>
  0.015 *
  bellCurve(Math.abs(x) - 0.325, 0.085) *
  smoothstep(7.285, 7.262, y) *
  smoothstep(7.08, 7.22, y) *
  smoothstep(1.15, 1.3, z) *
  mix(0.5, 1, getPositionOnEyelidRim(x, z));

/** Moves the lower eyelid upwards into an arch, as in a smile. */
export const getSmilingEyelidOffset = (x: number, y: number, z: number): Vector => {
  const up =
    0.017 *
    bellCurve(x - 0.32, 0.19) *
    bellCurve(y - 7.238, y > 7.238 ? 0.03 : 0.06) *
    smoothstep(1.1, 1.3, z);
  return [0, up, 0.5 * up];
};

/**
 * Our own morph targets for faces, which the base model lacks. Each function moves a point of the face. A
 * weight of 1 is the strongest that still looks natural.
 */
const FACE_SHAPES = {
  /** Makes the jaw narrower, from the ears down to the chin. */
  slimJaw: (x, y, z) => [
    -0.1 * x * smoothstep(7.05, 6.45, y) * smoothstep(5.9, 6.25, y) * smoothstep(0.15, 0.6, z),
    0,
    0,
  ],
  slimNeck: (x, y) => [
    -0.13 * x * smoothstep(6.55, 6.2, y) * smoothstep(5, 5.6, y) * smoothstep(1, 0.75, Math.abs(x)),
    0,
    0,
  ],
  /** Shows the tendons from behind the ears to the throat, and the collar bones. */
  leanNeck: (x, y, z) => {
    const aside = Math.abs(x);
    const front = smoothstep(-0.1, 0.35, z);
    const tendon =
      bellCurve(aside - mix(0.13, 0.5, (y - 5.55) / 0.95), 0.075) *
      smoothstep(5.45, 5.6, y) *
      smoothstep(6.4, 6.05, y);
    const throat = bellCurve(x, 0.09) * bellCurve(y - 5.56, 0.1);
    const along = 5.5 + 0.1 * aside;
    const outer = smoothstep(0.1, 0.24, aside) * smoothstep(1.5, 1.1, aside);
    const bone = bellCurve(y - along, 0.075) * outer;
    const hollow = bellCurve(y - along - 0.17, 0.09) * outer * smoothstep(0.3, 0.5, aside);
    return [
      0.025 * Math.sign(x) * tendon * front,
      0.015 * bone * front,
      front * (0.04 * tendon - 0.05 * throat + 0.045 * bone - 0.05 * hollow),
    ];
  },
  roundLids: (x, y, z) => [0, -getLowerEyelidDrop(x, y, z), 0],
  /** Gives the eyes pointed inner corners. */
  longCorners: (x, y, z) => {
    const near = bellCurve(Math.abs(x) - 0.2, 0.03) * bellCurve(y - 7.275, 0.035) * smoothstep(1.15, 1.3, z);
    return [-0.022 * Math.sign(x) * near * getPositionOnEyelidRim(x, z), 0.6 * (7.272 - y) * near, 0];
  },
  /** Smooths the fold under the eyes, which large eyes would create. */
  freshLids: (x, y, z) => {
    const by = bellCurve(Math.abs(x) - 0.33, 0.17) * smoothstep(1, 1.2, z);
    return [0, -0.026 * by * bellCurve(y - 7.055, 0.045), 0.024 * by * bellCurve(y - 7.1, 0.06)];
  },
  /** Arches the lower eyelids, as in a smiling face. */
  merryLids: (x, y, z) => getSmilingEyelidOffset(Math.abs(x), y, z),
  /** Shortens the chin most in its middle, which also makes it round. */
  shortChin: (x, y, z) => [
    0,
    (0.03 + 0.05 * bellCurve(x, 0.32)) *
      smoothstep(6.56, 6.3, y) *
      smoothstep(5.85, 6.2, y) *
      smoothstep(0.5, 1, z),
    0,
  ],
  slimNose: (x, y, z) => [
    -0.3 * x * bellCurve(x, 0.3) * bellCurve(y - 6.92, 0.2) * smoothstep(1.1, 1.42, z),
    0,
    0,
  ],
  shortNose: (x, y, z) => [
    0,
    0.05 * bellCurve(x, 0.26) * bellCurve(y - 6.86, 0.15) * smoothstep(1.25, 1.45, z),
    0,
  ],
  /** Raises the bridge of the nose between the eyes. */
  highNose: (x, y, z) => [
    0,
    0,
    0.05 * bellCurve(x, 0.1) * bellCurve(y - 7.14, 0.17) * smoothstep(1.1, 1.3, z),
  ],
  /** Gives the nose narrow sides, arched nostrils and a small round tip. */
  roundNose: (x, y, z) => {
    const face = smoothstep(1.2, 1.42, z);
    const aside = Math.abs(x);
    const wing = bellCurve(aside - 0.175, 0.06) * bellCurve(y - 6.9, 0.08) * face;
    const arch = bellCurve(aside - 0.095, 0.035) * bellCurve(y - 6.865, 0.03) * face;
    const tip = bellCurve(x, 0.07) * bellCurve(y - 6.88, 0.06) * face;
    return [-0.014 * Math.sign(x) * wing, 0.02 * arch - 0.01 * tip, 0.016 * tip - 0.01 * wing];
  },
  fullCheeks: (x, y, z) => [
    0,
    0,
    0.04 * bellCurve(Math.abs(x) - 0.42, 0.17) * bellCurve(y - 6.9, 0.17) * smoothstep(0.75, 1.15, z),
  ],
  /** Makes both lips thicker in their middle. */
  fullLips: (x, y, z) => [
    0,
    0.3 * (y - 6.612) * bellCurve(x, 0.17) * bellCurve(y - 6.612, 0.12) * smoothstep(1.2, 1.4, z),
    0.03 * bellCurve(x, 0.18) * bellCurve(y - 6.6, 0.08) * smoothstep(1.2, 1.4, z),
  ],
  /** Raises the edge of the upper lip, so that the distance to the nose gets shorter. */
  highUpperLip: (x, y, z) => [
    0,
    0.05 * bellCurve(x, 0.2) * bellCurve(y - 6.71, 0.07) * smoothstep(1.2, 1.4, z),
    0,
  ],
  /** Shortens the thin ends of the lips. */
  softCorners: (x, y, z) => [
    -0.03 *
      Math.sign(x) *
      bellCurve(Math.abs(x) - 0.262, 0.07) *
      bellCurve(y - 6.612, 0.12) *
      smoothstep(0.95, 1.25, z),
    0,
    0,
  ],
  /** Lowers the corners of the mouth a little, which a smile would otherwise turn up too far. */
  levelCorners: (x, y, z) => [
    0,
    -0.02 * bellCurve(Math.abs(x) - 0.27, 0.05) * bellCurve(y - 6.612, 0.07) * smoothstep(0.95, 1.25, z),
    0,
  ],
  smallMouth: (x, y, z) => [
    -0.14 * x * bellCurve(x, 0.4) * bellCurve(y - 6.612, 0.14) * smoothstep(0.95, 1.25, z),
    0,
    0,
  ],
} as const satisfies Record<string, FaceShape>;

/** The shapes of a person's face that differ from the base model, with their weights. */
export type FaceShapeWeights = Readonly<Partial<Record<keyof typeof FACE_SHAPES, number>>>;

/** Returns how far a person's face shapes move a point. The point is a position on the base model. */
export function getFaceShapeOffset(weights: FaceShapeWeights, x: number, y: number, z: number): Vector {
  const offset = [0, 0, 0];
  for (const [name, weight] of Object.entries(weights))
    FACE_SHAPES[name as keyof typeof FACE_SHAPES](x, y, z).forEach(
      (value, axis) => (offset[axis] += weight * value),
    );
  return [offset[0], offset[1], offset[2]];
}
