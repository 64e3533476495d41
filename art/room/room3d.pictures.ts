/*
 * Maps the mascot and every room item to a GLB file and a function that builds its model on
 * demand. The items are spread last, so an item called `puddle` would replace the mascot's entry.
 */
import { puddleMascot } from '../brand/puddle.ts';
import type { ModelFile } from '../studio/model.ts';
import type { Pictures } from '../studio/shot.ts';
import { group } from '../studio/solids.ts';
import { roomItems } from './items.ts';

const file = (name: string) => `src/renderer/public/room3d/${name}.glb`;

/** The 3D models of the items in the streamer's room. */
export const pictures: Pictures = {
  puddle: {
    file: file('puddle'),
    createModel: () => puddleMascot({ face: { mood: 'glad' } }, { turn: [0, 90, 0] }),
  },
  ...Object.fromEntries(
    Object.entries(roomItems).map(([name, { draw, turnDegrees: looks }]): [string, ModelFile] => [
      name,
      { file: file(name), createModel: () => group([draw()], { turn: [0, looks, 0] }) },
    ]),
  ),
};
