import type { Object3D } from 'three';
import type { FlatRoomItemName } from '../../src/renderer/src/pages/room/view/roomDesign.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { neonLiveSign, arcadePoster, puddlePoster, roundRug } from './flatItems.ts';
import { roomItems } from './items.ts';

const file = (name: string) => `src/renderer/public/room/${name}.webp`;

type Size = readonly [width: number, height: number];

/**
 * The flat items, such as posters and rugs. The room shows these pictures, too, so each is photographed from
 * straight ahead and fills its frame.
 */
const flatItems: Record<FlatRoomItemName, [size: Size, draw: () => readonly Object3D[]]> = {
  'poster-arcade': [[356, 512], arcadePoster],
  'poster-puddle': [[393, 512], puddlePoster],
  'light-neon': [[512, 312], neonLiveSign],
  'rug-round': [[512, 512], roundRug],
};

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
  ...Object.entries(flatItems).map(([name, [[width, height], draw]]): [string, Picture] => [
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
  ]),
]);
