/*
 * Checks each person's finished `.glb` file on disk, not the code that creates it: its size, its
 * bones and its morphs.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { MORPHS } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { people } from './people.ts';

interface Gltf {
  nodes: { name?: string }[];
  meshes: { extras?: { targetNames?: string[] } }[];
}

test.each(Object.keys(people))('the model of %s has the bones and morphs that the page needs', (name) => {
  const bytes = readFileSync(new URL(`../../src/renderer/public/puddle-hosts/${name}.glb`, import.meta.url));
  expect(bytes.length).toBeLessThan(3_000_000);
  // A GLB file starts with a 12-byte header. The JSON chunk's length follows at byte 12, its type
  // at 16 and its text at 20.
  const { nodes, meshes } = JSON.parse(bytes.subarray(20, 20 + bytes.readUInt32LE(12)).toString()) as Gltf;
  expect(nodes.map((node) => node.name)).toEqual(expect.arrayContaining(['root', 'neck', 'head', 'jaw']));
  expect(meshes.flatMap(({ extras }) => extras?.targetNames ?? [])).toEqual(
    expect.arrayContaining([...MORPHS]),
  );
});
