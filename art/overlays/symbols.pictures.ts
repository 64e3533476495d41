import type { Object3D } from 'three';
import { heart, star } from '../props/shapes.ts';
import { gloss } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';

const sticker = (name: string, file: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/${file}`,
    size: [256, 256],
    draw: () => ({ things: [make()], fill: 0.94, view: { from: [0, 0.8, 14], at: [0, 0, 0], lens: 14 } }),
  },
];

export const pictures: Pictures = Object.fromEntries([
  sticker('red-heart', 'hearts/red.png', () => heart(gloss('#ff1f45'), { turn: [0, -16, -8] })),
  sticker('star', 'slots/star.png', () => star(gloss('#ffdc14'), { turn: [0, -16, 10] })),
]);
