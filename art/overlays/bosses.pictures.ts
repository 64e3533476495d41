import type { Group } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { babyDragon, roboBrute, slimeKing } from './bosses.ts';

/** A boss's two pictures, usual and dazed. The widget swaps them, so both show the same part of the scene. */
const boss = (
  name: string,
  height: number,
  draw: (isDazed: boolean) => Group,
  width = 4.3,
): [string, Picture][] =>
  [false, true].map((isDazed) => [
    isDazed ? `${name}_hurt` : name,
    {
      file: `src/overlays/art/boss/${name}${isDazed ? '_hurt' : ''}.png`,
      size: [512, height],
      draw: () => ({
        things: [draw(isDazed)],
        view: { from: [0, 1.7, 40], at: [0, 1.7, 0], lens: 12 },
        frame: { from: [-width / 2, -0.12], to: [width / 2, -0.12 + (width * height) / 512] },
      }),
    },
  ]);

export const pictures: Pictures = Object.fromEntries([
  ...boss('slime', 448, slimeKing),
  ...boss('dragon', 452, babyDragon, 4.4),
  ...boss('robot', 468, roboBrute, 4.5),
]);
