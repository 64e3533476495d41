import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { showmanArm, showmanBody, showmanHat } from './showman.ts';

/**
 * One part of the showman, whom the wheel's page puts together. `size` is in pixels. `left`, `top` and
 * `width` say where the part lies in the whole figure, in tenths of the figure's width.
 */
const part = (
  name: string,
  size: readonly [number, number],
  [left, top, width]: readonly [number, number, number],
  make: () => Object3D,
): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/carnival/barker_${name}.png`,
    size,
    draw: () => ({
      things: [make()],
      view: { from: [5, -5, 90], at: [5, -5, 0], lens: 12 },
      frame: { from: [left, -top - (width * size[1]) / size[0]], to: [left + width, -top] },
    }),
  },
];

export const pictures: Pictures = Object.fromEntries([
  part('body', [439, 446], [0, 1.8, 10], showmanBody),
  part('arm', [402, 294], [0.2, 6.75, 6.2], showmanArm),
  part('hat', [408, 382], [0.6, -1.5, 5.4], showmanHat),
]);
