import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { pullingFigure, winningFigure } from './tuggers.ts';

/**
 * `src/overlays/widgets/tug_war/figures.ts` contains the positions of hands, feet and outline in these
 * pictures. Measure them again after a change.
 */
const tugger = (name: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/tug/${name}.png`,
    size: 448,
    paper: 6,
    draw: () => ({ things: [make()], view: { from: [0, 1, 16], at: [0, 0, 0], lens: 16 } }),
  },
];

export const pictures: Pictures = Object.fromEntries([
  tugger('red_pull', () => pullingFigure('red')),
  tugger('red_win', () => winningFigure('red')),
  tugger('blue_pull', () => pullingFigure('blue')),
  tugger('blue_win', () => winningFigure('blue')),
]);
