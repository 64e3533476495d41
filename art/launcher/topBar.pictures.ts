import type { Object3D } from 'three';
import { outlines, star } from '../props/shapes.ts';
import { streakFlame } from '../props/streakFlame.ts';
import { crown, gem } from '../props/treasures.ts';
import { type Colour, gloss, gold, paint } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { group, pill, slab } from '../studio/solids.ts';

/**
 * A picture that the top bar shows beside a number, only 22 pixels large. The page that explains the leagues
 * shows it larger.
 */
const smallPicture = (name: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/renderer/public/topbar/${name}.webp`,
    size: [192, 192],
    quality: 0.9,
    draw: () => ({ things: [make()], fill: 0.97, view: { from: [0, 1, 14], at: [0, 0, 0], lens: 16 } }),
  },
];

const badge = (rimColour: Colour, faceColour: Colour, emblem: Object3D) => [
  slab(rimColour, outlines.shield, 0.5, { edgeRadius: 0.2, smooth: true, size: [1.42, 1.3, 1] }),
  slab(faceColour, outlines.shield, 0.3, {
    edgeRadius: 0.14,
    smooth: true,
    size: [1.14, 1.04, 1],
    at: [0, 0.01, 0.2],
  }),
  emblem,
];
const emblem = (colour: Colour) => star(colour, { at: [0, 0.08, 0.42], size: 0.74 });

/** Wings behind the badge, with three feathers on each side. */
const wings = (colour: Colour) =>
  [-1, 1].flatMap((side) =>
    [0, 1, 2].map((row) =>
      pill(colour, 0.25, 1.15 - row * 0.2, {
        at: [side * (1.2 - row * 0.1), 0.72 - row * 0.44, -0.25],
        turn: [0, 0, side * -(58 + row * 8)],
      }),
    ),
  );

/** Each league has its own outline, so that leagues can be told apart without colours. */
export const pictures: Pictures = Object.fromEntries([
  smallPicture('flame', streakFlame),
  smallPicture('league-bronze', () =>
    group(badge(gloss('#a4562a'), paint('#d68f55'), emblem(paint('#fff0dc')))),
  ),
  smallPicture('league-silver', () =>
    group([
      ...wings(paint('#ffffff')),
      ...badge(gloss('#e6edfb'), paint('#93a4c8'), emblem(paint('#ffffff'))),
    ]),
  ),
  smallPicture('league-gold', () =>
    group([
      ...badge(gold('#ffb400'), paint('#f59a00'), emblem(paint('#fff6cf'))),
      crown(gold('#ffd34d'), gloss('#ff3d6e'), { at: [0, 1.3, 0.1], size: 1.02 }),
    ]),
  ),
  smallPicture('league-diamond', () =>
    group([
      ...wings(paint('#d6f6ff')),
      ...badge(
        gloss('#49b4ff'),
        paint('#2a6fe0'),
        gem('#8ff4ff', { at: [0, 0.16, 0.8], size: 0.95, turn: [2, 12, 0] }),
      ),
    ]),
  ),
]);
