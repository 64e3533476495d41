import { puddle } from '../brand/puddle.ts';
import type { Pictures } from '../studio/shot.ts';

/** What stands in a streamer's room. */
export const pictures: Pictures = {
  puddle: { file: 'src/renderer/public/room3d/puddle.glb', model: () => puddle({ face: { mood: 'glad' } }) },
};
