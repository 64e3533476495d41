/*
 * Checks the generated files in the public folder, not the code that draws them: the models must
 * stay small, and each item named in the English texts needs a picture.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import texts from '../../src/renderer/src/i18n/en/room.json' with { type: 'json' };

const folder = fileURLToPath(new URL('../../src/renderer/public/', import.meta.url));

interface Gltf {
  meshes: { primitives: { indices: number }[] }[];
  accessors: { count: number }[];
}

const readModel = (name: string) => {
  const bytes = readFileSync(`${folder}room3d/${name}`);
  // A GLB file starts with a 12-byte header. The length of the JSON chunk follows at byte 12, its
  // type at byte 16 and its text at byte 20.
  const text = bytes.subarray(20, 20 + bytes.readUInt32LE(12)).toString();
  const { meshes, accessors } = JSON.parse(text) as Gltf;
  const shapes = meshes.flatMap(({ primitives }) => primitives);
  const corners = shapes.reduce((sum, { indices }) => sum + (accessors[indices]?.count ?? 0), 0);
  return { name, size: bytes.length, shapes: shapes.length, triangles: corners / 3 };
};

test('the models of the room are small enough for slow computers', () => {
  const models = readdirSync(`${folder}room3d`)
    .filter((name) => name.endsWith('.glb'))
    .map(readModel);
  expect(models.length).toBeGreaterThan(12);
  // Comparing the list with an empty one makes a failure show the names and numbers of the models
  // that are too large.
  expect(models.filter(({ shapes, triangles }) => shapes > 2 || triangles > 6000)).toEqual([]);
  expect(models.reduce((sum, { size }) => sum + size, 0)).toBeLessThan(2_000_000);
});

test('every item of the room has a picture', () => {
  const missing = Object.keys(texts.items).filter((name) => !existsSync(`${folder}room/${name}.webp`));
  expect(missing).toEqual([]);
});
