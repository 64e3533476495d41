import type { ModelFile } from '../studio/model.ts';
import type { Pictures } from '../studio/shot.ts';
import { createBust } from './createBust.ts';
import { people } from './people.ts';

/** The 3D models of the people who can be the co-host. */
export const pictures: Pictures = Object.fromEntries(
  Object.entries(people).map(([name, person]): [string, ModelFile] => [
    name,
    { file: `src/renderer/public/puddle-hosts/${name}.glb`, createModel: () => createBust(person) },
  ]),
);
