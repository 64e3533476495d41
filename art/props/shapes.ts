/*
 * Turns flat point outlines into thick single meshes with `slab`. The heart and the drop come from
 * formulas sampled finely enough to need no rounding, the star, arrow, bolt and plus pass through
 * `roundCorners` first, and the shield leaves the job to the `smooth` option. The outlines are
 * computed once when the module loads, and `roundCorners` returns a new array, so they stay sharp
 * for other uses.
 */
import type { Mesh } from 'three';
import { type Colour, gloss, gold } from '../studio/paint.ts';
import { type Point2D, slab, type Placement } from '../studio/solids.ts';

/** Outlines with a radius of about one unit, for `slab`. */
export const outlines = {
  // Leave out the two sharp points of the heart curve: `slab` needs rounded corners.
  heart: Array.from({ length: 88 }, (_, i): Point2D => {
    // Two runs of 44 samples go from 0.2 to 3.0 and from 3.2832 to 6.0832. The gaps lie around 0
    // (the notch) and pi (the lower tip) and are equally wide on both sides, which keeps the heart
    // symmetrical.
    const t = i < 44 ? 0.2 + (i / 43) * 2.8 : 3.2832 + ((i - 44) / 43) * 2.8;
    const y = 13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t);
    return [Math.sin(t) ** 3 * 1.02, y / 16 + 0.12];
  }),
  star: starOutline(5, 0.56),
  arrow: [
    [-0.32, -0.9],
    [0.32, -0.9],
    [0.32, 0.05],
    [0.8, 0.05],
    [0, 0.95],
    [-0.8, 0.05],
    [-0.32, 0.05],
  ] as Point2D[],
  bolt: [
    [0.25, 1.05],
    [-0.62, -0.08],
    [-0.1, -0.08],
    [-0.32, -1.05],
    [0.62, 0.22],
    [0.1, 0.22],
    [0.55, 1.05],
  ] as Point2D[],
  drop: Array.from({ length: 40 }, (_, i): Point2D => {
    // `i / 40` stops short of a full turn, so the first point isn't repeated at the end.
    const t = (i / 40) * Math.PI * 2;
    // `t / 2` stays below pi, so the sine under the fractional power is never negative and can't
    // give NaN. The tip is at [0, 1] and the round end at [0, -1].
    return [Math.sin(t) * Math.sin(t / 2) ** 1.6 * 0.82, Math.cos(t)];
  }),
  plus: [
    [-0.28, -0.85],
    [0.28, -0.85],
    [0.28, -0.28],
    [0.85, -0.28],
    [0.85, 0.28],
    [0.28, 0.28],
    [0.28, 0.85],
    [-0.28, 0.85],
    [-0.28, 0.28],
    [-0.85, 0.28],
    [-0.85, -0.28],
    [-0.28, -0.28],
  ] as Point2D[],
  shield: [
    [-0.78, 0.75],
    [0, 0.98],
    [0.78, 0.75],
    [0.76, -0.05],
    [0.45, -0.62],
    [0, -1],
    [-0.45, -0.62],
    [-0.76, -0.05],
  ] as Point2D[],
};

/**
 * Must stay a function declaration: `outlines` calls it above, while the module is still loading.
 * Even points lie at radius 1 and odd ones at `innerRadius`, starting at the top.
 */
export function starOutline(pointCount: number, innerRadius: number): Point2D[] {
  return Array.from({ length: pointCount * 2 }, (_, i): Point2D => {
    const angle = (i / (pointCount * 2)) * Math.PI * 2;
    const radius = i % 2 ? innerRadius : 1;
    return [Math.sin(angle) * radius, Math.cos(angle) * radius];
  });
}

/**
 * `where` is spread last, so a caller can also replace `edgeRadius`.
 */
export const heart = (colour: Colour = gloss('#ff2e54'), where: Placement = {}): Mesh =>
  slab(colour, outlines.heart, 0.72, { edgeRadius: 0.34, ...where });
/** A thick star. Its points are shortened before they are rounded, so that they stay soft. */
export const star = (colour: Colour = gold(), where: Placement = {}): Mesh =>
  slab(colour, roundCorners(outlines.star, 0.22), 0.6, { edgeRadius: 0.28, ...where });
export const arrow = (colour: Colour = '#3ddc84', where: Placement = {}): Mesh =>
  slab(colour, roundCorners(outlines.arrow, 0.1), 0.5, { edgeRadius: 0.16, ...where });
export const bolt = (colour: Colour = gloss('#ffd21f'), where: Placement = {}): Mesh =>
  slab(colour, roundCorners(outlines.bolt, 0.08), 0.45, { edgeRadius: 0.15, ...where });
export const drop = (colour: Colour = gloss('#3cb4ff'), where: Placement = {}): Mesh =>
  slab(colour, outlines.drop, 0.7, { edgeRadius: 0.32, ...where });
export const plus = (colour: Colour = '#3ddc84', where: Placement = {}): Mesh =>
  slab(colour, roundCorners(outlines.plus, 0.1), 0.5, { edgeRadius: 0.16, ...where });
export const shield = (colour: Colour = '#3c7dff', where: Placement = {}): Mesh =>
  slab(colour, outlines.shield, 0.42, { edgeRadius: 0.16, smooth: true, ...where });

/** Rounds every corner of an outline by about `radius`. */
export function roundCorners(outline: readonly Point2D[], radius: number): Point2D[] {
  return outline.flatMap((corner, i) => {
    // Adding the length keeps the index from becoming -1 at the first corner.
    const previousCorner = outline[(i + outline.length - 1) % outline.length] ?? corner;
    const nextCorner = outline[(i + 1) % outline.length] ?? corner;
    const getPointTowards = (neighbour: Point2D): Point2D => {
      const length = Math.hypot(neighbour[0] - corner[0], neighbour[1] - corner[1]);
      // The cap of 0.45 keeps the cuts from both ends of a short edge from meeting. With radius
      // 0.1 and an edge of 0.64, the share is 0.16 / 0.64 = 0.25.
      const share = Math.min(0.45, (radius * 1.6) / length);
      return [corner[0] + (neighbour[0] - corner[0]) * share, corner[1] + (neighbour[1] - corner[1]) * share];
    };
    const [arcStart, arcEnd] = [getPointTowards(previousCorner), getPointTowards(nextCorner)];
    return Array.from({ length: 13 }, (_, step): Point2D => {
      // Dividing by 12 makes the 13 samples include both ends of the arc.
      const arcShare = step / 12;
      // Weights of a quadratic Bézier curve. They add up to 1, for example 0.25, 0.5 and 0.25
      // halfway, so the curve bends towards the corner without reaching it.
      const [startWeight, cornerWeight, endWeight] = [
        (1 - arcShare) ** 2,
        2 * arcShare * (1 - arcShare),
        arcShare * arcShare,
      ];
      return [
        arcStart[0] * startWeight + corner[0] * cornerWeight + arcEnd[0] * endWeight,
        arcStart[1] * startWeight + corner[1] * cornerWeight + arcEnd[1] * endWeight,
      ];
    });
  });
}
