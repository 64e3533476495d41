import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import {
  blueTang,
  chest,
  clownfish,
  octopus,
  pufferfish,
  shark,
  turtle,
  whale,
  yellowTang,
} from './seaCreatures.ts';

/**
 * A sea animal on a picture of 256 × 256 pixels. The four numbers are the edges of the part that the animal
 * fills, in pixels. The widget's page crops the picture to this part.
 */
const sticker = (
  name: string,
  [left, top, right, bottom]: readonly [number, number, number, number],
  make: () => Object3D,
): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/sea/${name}.webp`,
    size: [256, 256],
    draw: () => ({
      things: [make()],
      box: [left / 256, top / 256, right / 256, bottom / 256],
      view: { from: [0, 1.2, 14], at: [0, 0, 0], lens: 14 },
    }),
  },
];

export const pictures: Pictures = Object.fromEntries([
  sticker('clown', [6, 40, 249, 216], clownfish),
  sticker('tang', [6, 30, 249, 226], yellowTang),
  sticker('bluetang', [6, 40, 249, 216], blueTang),
  sticker('puffer', [6, 21, 249, 235], pufferfish),
  sticker('octopus', [6, 19, 249, 236], octopus),
  sticker('turtle', [6, 47, 249, 209], turtle),
  sticker('shark', [6, 43, 249, 213], shark),
  sticker('whale', [6, 23, 249, 233], whale),
  sticker('chest', [7, 6, 248, 249], chest),
]);
