import { Box3, type Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { bunny, chick, finishFlag, fox, snail, turtle } from './racers.ts';

/**
 * Where a racer's nose is, as a share of the picture's width. The page moves this point to the finishing
 * line.
 */
const NOSE = 0.94;
/** The empty space behind the tail and below the feet, as a share of the picture's width. */
const TAIL = 0.03;
const GROUND = 0.06;

const racer = (name: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/v3/${name}.webp`,
    size: [256, 256],
    quality: 0.9,
    draw: () => {
      const animal = make();
      const { min, max } = new Box3().setFromObject(animal, true);
      const side = Math.max((max.x - min.x) / (NOSE - TAIL), (max.y - min.y) / 0.93);
      const left = max.x - NOSE * side;
      const low = min.y - GROUND * side;
      return {
        things: [animal],
        view: { from: [0, 0, 60], at: [0, 0, 0], lens: 12 },
        frame: { from: [left, low], to: [left + side, low + side] },
      };
    },
  },
];

export const pictures: Pictures = Object.fromEntries([
  racer('turtle', turtle),
  racer('bunny', bunny),
  racer('snail', snail),
  racer('chick', chick),
  racer('fox', fox),
  [
    'flag',
    {
      file: 'src/overlays/art/v3/flag.webp',
      size: [192, 192],
      quality: 0.9,
      draw: () => ({ things: [finishFlag()], fill: 0.96, view: { from: [0, 0, 30], lens: 14 } }),
    },
  ],
]);
