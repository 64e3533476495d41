import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { pulling, winning } from './tuggers.ts';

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
  tugger('red_pull', () => pulling('red')),
  tugger('red_win', () => winning('red')),
  tugger('blue_pull', () => pulling('blue')),
  tugger('blue_win', () => winning('blue')),
]);
