import type { Mesh } from 'three';
import { type Colour, gloss, gold } from '../studio/paint.ts';
import { type Flat, slab, type Where } from '../studio/solids.ts';

/** Outlines about one unit in radius, ready for `slab`. */
export const outlines = {
  // Leave out the two sharp points of the heart curve: `slab` needs rounded corners.
  heart: Array.from({ length: 88 }, (_, i): Flat => {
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
  ] as Flat[],
  bolt: [
    [0.25, 1.05],
    [-0.62, -0.08],
    [-0.1, -0.08],
    [-0.32, -1.05],
    [0.62, 0.22],
    [0.1, 0.22],
    [0.55, 1.05],
  ] as Flat[],
  drop: Array.from({ length: 40 }, (_, i): Flat => {
    const t = (i / 40) * Math.PI * 2;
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
  ] as Flat[],
  shield: [
    [-0.78, 0.75],
    [0, 0.98],
    [0.78, 0.75],
    [0.76, -0.05],
    [0.45, -0.62],
    [0, -1],
    [-0.45, -0.62],
    [-0.76, -0.05],
  ] as Flat[],
};

export function starOutline(points: number, inner: number): Flat[] {
  return Array.from({ length: points * 2 }, (_, i): Flat => {
    const angle = (i / (points * 2)) * Math.PI * 2;
    const radius = i % 2 ? inner : 1;
    return [Math.sin(angle) * radius, Math.cos(angle) * radius];
  });
}

export const heart = (colour: Colour = gloss('#ff2e54'), where: Where = {}): Mesh =>
  slab(colour, outlines.heart, 0.72, { round: 0.34, ...where });
/** A thick star. Its points are shortened before they are rounded, so that they stay soft. */
export const star = (colour: Colour = gold(), where: Where = {}): Mesh =>
  slab(colour, softened(outlines.star, 0.22), 0.6, { round: 0.28, ...where });
export const arrow = (colour: Colour = '#3ddc84', where: Where = {}): Mesh =>
  slab(colour, softened(outlines.arrow, 0.1), 0.5, { round: 0.16, ...where });
export const bolt = (colour: Colour = gloss('#ffd21f'), where: Where = {}): Mesh =>
  slab(colour, softened(outlines.bolt, 0.08), 0.45, { round: 0.15, ...where });
export const drop = (colour: Colour = gloss('#3cb4ff'), where: Where = {}): Mesh =>
  slab(colour, outlines.drop, 0.7, { round: 0.32, ...where });
export const plus = (colour: Colour = '#3ddc84', where: Where = {}): Mesh =>
  slab(colour, softened(outlines.plus, 0.1), 0.5, { round: 0.16, ...where });
export const shield = (colour: Colour = '#3c7dff', where: Where = {}): Mesh =>
  slab(colour, outlines.shield, 0.42, { round: 0.16, smooth: true, ...where });

/** Rounds every corner of an outline by about that radius. */
export function softened(outline: readonly Flat[], radius: number): Flat[] {
  return outline.flatMap((corner, i) => {
    const before = outline[(i + outline.length - 1) % outline.length] ?? corner;
    const after = outline[(i + 1) % outline.length] ?? corner;
    const towards = (to: Flat): Flat => {
      const length = Math.hypot(to[0] - corner[0], to[1] - corner[1]);
      const share = Math.min(0.45, (radius * 1.6) / length);
      return [corner[0] + (to[0] - corner[0]) * share, corner[1] + (to[1] - corner[1]) * share];
    };
    const [a, b] = [towards(before), towards(after)];
    return Array.from({ length: 13 }, (_, step): Flat => {
      const t = step / 12;
      const [u, v, w] = [(1 - t) ** 2, 2 * t * (1 - t), t * t];
      return [a[0] * u + corner[0] * v + b[0] * w, a[1] * u + corner[1] * v + b[1] * w];
    });
  });
}
