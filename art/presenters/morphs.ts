/*
 * Describes each morph as a function from a place on a face to how far that place moves. `eyeOf`
 * turns an eye's loop of points into lid edges and a fitted ball, and `morphFields` needs two such
 * eyes. Blinks, squints and widened eyes go through `lids` and `slide`, while brows and mouth add
 * up vectors that fade around fixed spots.
 */
import { Vector3 } from 'three';
import type { Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { eyeAt } from './head.ts';

/** Where something on a face goes with a morph at its full. `half` tells the lips apart, which touch. */
export type Field = (place: Vector3, half: number) => Vector3;

const bell = (value: number, width: number) => Math.exp(-((value / width) ** 2));
const at = (place: Vector3, [x, y]: readonly [number, number], [w, h]: readonly [number, number]) =>
  bell(place.x - x, w) * bell(place.y - y, h);

/** An eye as the lids lie round it */
export interface Eye {
  side: number;
  ball: { centre: Vector3; radius: number };
  /** Height of the lids' edges at a place between the corners */
  upper(x: number): number;
  lower(x: number): number;
  /** The corners */
  from: number;
  to: number;
}

/**
 * `from` is the outer corner, so which of the two has the larger x depends on the side.
 */
const isAtEye = ({ from, to, side }: Eye, { x, z }: Vector3) =>
  Math.sign(x) === side && x > Math.min(from, to) - 0.15 && x < Math.max(from, to) + 0.15 && z > 0.5;

/** The lid slides over the ball: what goes down comes forward with it. */
function slide({ ball: { centre, radius } }: Eye, place: Vector3, dy: number): Vector3 {
  // The floor of 0.05 keeps the root real outside the ball's outline. With radius 1.85, a lid
  // sliding over the middle from 1 above the centre to its height comes forward by about 0.29 *
  // 0.9 = 0.26.
  const bulge = (y: number) =>
    Math.sqrt(Math.max(0.05, radius ** 2 - (place.x - centre.x) ** 2 - (y - centre.y) ** 2));
  return new Vector3(0, dy, (bulge(place.y + dy) - bulge(place.y)) * 0.9);
}

/**
 * `down` and `up` are shares of the gap between the lids, and negative ones open the eye. A blink
 * with 0.94 and 0.05 leaves 0.01 of the gap, a squint with 0.14 and 0.72 leaves 0.14.
 */
function lids(eye: Eye, place: Vector3, down: number, up: number): Vector3 {
  if (!isAtEye(eye, place)) return new Vector3();
  const [upper, lower] = [eye.upper(place.x), eye.lower(place.x)];
  const gap = upper - lower;
  const isUpper = place.y > (upper + lower) / 2;
  const away = isUpper ? (place.y - upper) / 1.5 : (lower - place.y) / 1.1;
  // 1 at the lid's edge and between the lids, 0 from 1.5 above or 1.1 below. The clamp must come
  // before the power, because a negative base would give NaN.
  const share = Math.min(1, Math.max(0, 1 - away)) ** 1.4;
  return slide(eye, place, (isUpper ? -down : up) * gap * share);
}

const mirrored = (side: number) => ({
  brow: [side * 3.8, 5] as const,
  innerBrow: [side * 1.6, 4.7] as const,
  outerBrow: [side * 5.6, 4.6] as const,
  corner: [side * 2.5, -4.35] as const,
  cheek: [side * 4.6, -1.2] as const,
});
const SIDES = [-1, 1] as const;
const both = (move: (side: number) => Vector3) =>
  SIDES.reduce((sum, side) => sum.add(move(side)), new Vector3());
const vector = (x: number, y: number, z: number, share: number) => new Vector3(x, y, z).multiplyScalar(share);

const smile =
  (side: number): Field =>
  (place) => {
    const { corner, cheek } = mirrored(side);
    return vector(side * 1.15, 1.75, -0.8, at(place, corner, [2, 1.8]))
      .add(vector(side * 0.35, 0.9, 0.8, at(place, cheek, [2, 1.6])))
      .add(vector(0, 0.12, 0, at(place, [side * 3.2, 1.6], [1.8, 0.7])));
  };
const isOnLips = (place: Vector3) => bell(place.x, 2.4) * bell(place.y + 4.35, 1.5);

/** `_L` is the person's own left, at the viewer's right. */
export function morphFields(eyes: readonly Eye[]): Record<Morph, Field> {
  // The eye with side -1 must come first. In the other order, `blink_L` would close the eye that
  // belongs to `blink_R`.
  const [right, left] = eyes as [Eye, Eye];
  return {
    blink_L: (place) => lids(left, place, 0.94, 0.05),
    blink_R: (place) => lids(right, place, 0.94, 0.05),
    squint_L: (place) => lids(left, place, 0.14, 0.72),
    squint_R: (place) => lids(right, place, 0.14, 0.72),
    eyeWide_L: (place) => lids(left, place, -0.22, -0.06),
    eyeWide_R: (place) => lids(right, place, -0.22, -0.06),
    browUp: (place) =>
      both((side) => vector(0, 1.3, -0.1, at(place, mirrored(side).brow, [2.8, 1.3]))).add(
        vector(0, 0.35, 0, bell(place.y - 7, 1.6) * bell(place.x, 5)),
      ),
    browDown: (place) =>
      both((side) => vector(-side * 0.3, -0.9, 0.2, at(place, mirrored(side).innerBrow, [1.9, 1.1]))),
    browInnerUp: (place) =>
      both((side) =>
        vector(side * 0.05, 1.35, 0, at(place, mirrored(side).innerBrow, [1.6, 1.2])).add(
          vector(0, -0.6, 0, at(place, mirrored(side).outerBrow, [1.6, 1.1])),
        ),
      ),
    smile_L: smile(1),
    smile_R: smile(-1),
    frown: (place) =>
      both((side) => vector(-side * 0.1, -1.7, -0.1, at(place, mirrored(side).corner, [1.8, 1.8]))).add(
        vector(0, 0.35, 0.15, at(place, [0, -6.2], [1.6, 1.2])),
      ),
    wide: (place) =>
      both((side) => vector(side * 1.2, 0.1, -0.5, at(place, mirrored(side).corner, [1.8, 1.4]))),
    pucker: (place) => {
      const share = isOnLips(place);
      // Pulls towards the midline, thickens the lips away from y -4.35 and pushes them forward. At
      // x 1 on that height the share is 0.84, so the place moves by -0.67 in x and 0.84 in z.
      return new Vector3(-place.x * 0.8, (place.y + 4.35) * 0.35, 1).multiplyScalar(share);
    },
    upperLipUp: (place, half) =>
      vector(0, 0.7, 0.05, half > 0 ? bell(place.x, 2) * bell(place.y + 3.9, 1.2) : 0),
    lowerLipDown: (place, half) =>
      vector(0, -2.2, 0.05, half < 0 ? bell(place.x, 2) * bell(place.y + 4.9, 1.2) : 0),
  };
}

/** Reads the lids' edges from the points of an eye's loop, which begins at the outer corner with the lower lid. */
export function eyeOf(side: number, loop: readonly Vector3[]): Eye {
  const outer = loop[0] ?? eyeAt(side);
  // Point 8 ends the lower edge and begins the upper one, so both edges meet at this corner.
  const inner = loop[8] ?? eyeAt(side);
  const edge = (points: readonly Vector3[]) => (x: number) => {
    const sorted = points.toSorted((one, other) => one.x - other.x);
    const next = sorted.findIndex((point) => point.x >= x);
    // Before the first point, both are that point. Beyond the last, `next` is -1 and the pair is
    // the first and last point, but the share is clamped to 1 and gives the last one's height.
    const [a, b] = [sorted[Math.max(0, next - 1)], sorted[next < 0 ? sorted.length - 1 : next]];
    if (!a || !b) return 0;
    const share = b.x === a.x ? 0 : Math.min(1, Math.max(0, (x - a.x) / (b.x - a.x)));
    return a.y + (b.y - a.y) * share;
  };
  const radius = 1.85;
  const middle = new Vector3(outer.x * 0.46 + inner.x * 0.54, (outer.y + inner.y) / 2 + 0.1, 0);
  // For each point, the z of a ball's centre that would put the ball's front surface exactly on
  // that point.
  const depths = loop.map(({ x, y, z }) => {
    const flat = radius ** 2 - (x - middle.x) ** 2 - (y - middle.y) ** 2;
    return z - Math.sqrt(Math.max(0, flat));
  });
  // Under the lids everywhere, and close to most of them.
  const depth = depths.toSorted((one, other) => one - other)[4] ?? 0;
  return {
    side,
    ball: { centre: middle.setZ(depth - 0.1), radius },
    lower: edge(loop.slice(0, 9)),
    upper: edge([...loop.slice(8), outer]),
    from: outer.x,
    to: inner.x,
  };
}
