import type { Object3D } from 'three';
import type { Picture, Pictures } from '../studio/shot.ts';
import { neonLiveSign, arcadePoster, puddlePoster, roundRug } from './flatItems.ts';
import { roomItems } from './items.ts';

const file = (name: string) => `src/renderer/public/room/${name}.webp`;

/**
 * A flat item, such as a poster or a rug. The room shows this picture too, so it is photographed from
 * straight ahead and fills its frame.
 */
const flat = (
  name: string,
  [width, height]: readonly [number, number],
  draw: () => readonly Object3D[],
): [string, Picture] => [
  name,
  {
    file: file(name),
    size: [width, height],
    quality: 0.88,
    draw: () => ({
      things: draw(),
      view: { from: [0, 0, 22], at: [0, 0, 0], lens: 16 },
      frame: { from: [-width / 200, -height / 200], to: [width / 200, height / 200] },
    }),
  },
];

/** Pictures of the items for the streamer's room, for the shop and the room's editor. */
export const pictures: Pictures = Object.fromEntries([
  ...Object.entries(roomItems).map(([name, { draw }]): [string, Picture] => [
    name,
    {
      file: file(name),
      size: [320, 320],
      quality: 0.88,
      draw: () => ({ things: [draw()], fill: 0.94, view: { from: [7, 6.5, 16], at: [0, 1.5, 0] } }),
    },
  ]),
  flat('poster-arcade', [356, 512], arcadePoster),
  flat('poster-puddle', [393, 512], puddlePoster),
  flat('light-neon', [512, 312], neonLiveSign),
  flat('rug-round', [512, 512], roundRug),
]);
