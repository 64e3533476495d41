import { BoxGeometry, Mesh, MeshStandardMaterial, Texture } from 'three';
import { expect, test, vi } from 'vitest';
import { createModelCache } from './modelCache.ts';

/** A box with a picture, in the light of a shared room; it writes down what is freed. */
const box = () => {
  const parts = {
    shape: new BoxGeometry(),
    material: new MeshStandardMaterial({ map: new Texture(), envMap: new Texture() }),
  };
  const freed: string[] = [];
  const note = (name: string) => () => void freed.push(name);
  parts.shape.addEventListener('dispose', note('shape'));
  parts.material.addEventListener('dispose', note('material'));
  parts.material.map?.addEventListener('dispose', note('picture'));
  parts.material.envMap?.addEventListener('dispose', note('light'));
  return { model: new Mesh(parts.shape, parts.material), freed };
};

test('a model is loaded once for all who want it, and freed with its last copy', async () => {
  const { model, freed } = box();
  const load = vi.fn(async () => model);
  const shelf = createModelCache({ load });
  const [one, two] = await Promise.all([shelf.load('a.glb'), shelf.load('a.glb')]);
  const three = await shelf.load('a.glb');
  expect(load).toHaveBeenCalledTimes(1);
  expect(new Set([one?.object, two?.object, three?.object]).size).toBe(3);

  one?.dispose();
  one?.dispose();
  three?.dispose();
  expect(freed).toEqual([]);
  two?.dispose();
  expect(freed.toSorted()).toEqual(['material', 'picture', 'shape']);

  await shelf.load('a.glb');
  expect(load).toHaveBeenCalledTimes(2);
});

test('a model that can’t be had is null, and whoever asks later tries again', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const load = vi.fn(async () => box().model);
  load.mockRejectedValueOnce(new Error('404'));
  const shelf = createModelCache({ load });
  expect(await Promise.all([shelf.load('a.glb'), shelf.load('a.glb')])).toEqual([null, null]);
  expect(load).toHaveBeenCalledTimes(1);
  expect(await shelf.load('a.glb')).not.toBeNull();
  warn.mockRestore();
});
