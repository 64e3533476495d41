import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { giftBase, giftLid } from './giftBox.ts';

/** One camera and one frame for all three: the box opens without a jump when the lid flies off its base. */
const gift = (name: string, draw: () => readonly Object3D[]): [string, Picture] => [
  name,
  {
    file: `src/renderer/public/shop/${name}.webp`,
    size: [448, 448],
    quality: 0.9,
    draw: () => ({
      things: draw(),
      view: { from: [0, 7.5, 17], at: [0, 0.1, 0], lens: 14 },
      frame: { from: [-1.54, -1.56], to: [1.54, 1.52] },
    }),
  },
];

export const pictures: Pictures = Object.fromEntries([
  gift('gift-closed', () => [...giftBase(), ...giftLid()]),
  gift('gift-base', giftBase),
  gift('gift-lid', giftLid),
]);
