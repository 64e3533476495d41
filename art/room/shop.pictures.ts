import type { Object3D } from 'three';
import { shopCoin } from '../props/money.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { giftBase, giftLid } from './giftBox.ts';

/**
 * The gift box: closed, its base, and its lid. All three have the same camera, so that nothing jumps when the
 * page opens the box.
 */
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

/** The coin is shown at 16 pixels beside amounts, and at 64 pixels alone. */
const coin: Picture = {
  file: 'src/renderer/public/shop/coin.webp',
  size: [128, 128],
  draw: () => ({
    things: [shopCoin({ turn: [4, -20, 0] })],
    fill: 0.98,
    view: { from: [0, 1, 14], at: [0, 0, 0], lens: 16 },
  }),
};

export const pictures: Pictures = Object.fromEntries([
  ['coin', coin],
  gift('gift-closed', () => [...giftBase(), ...giftLid()]),
  gift('gift-base', giftBase),
  gift('gift-lid', giftLid),
]);
