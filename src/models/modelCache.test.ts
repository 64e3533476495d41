import { BoxGeometry, Mesh, MeshStandardMaterial, Texture } from 'three';
import { expect, test, vi } from 'vitest';
import { createModelCache } from './modelCache.ts';

/** Creates a textured box with an environment light. `disposed` lists which of its parts were disposed. */
const createBox = () => {
  const parts = {
    geometry: new BoxGeometry(),
    material: new MeshStandardMaterial({ map: new Texture(), envMap: new Texture() }),
  };
  const disposed: string[] = [];
  const record = (name: string) => () => void disposed.push(name);
  parts.geometry.addEventListener('dispose', record('geometry'));
  parts.material.addEventListener('dispose', record('material'));
  parts.material.map?.addEventListener('dispose', record('texture'));
  parts.material.envMap?.addEventListener('dispose', record('light'));
  return { model: new Mesh(parts.geometry, parts.material), disposed };
};

test('a model is loaded once for all copies, and disposed with the last one', async () => {
  const { model, disposed } = createBox();
  const load = vi.fn(async () => model);
  const cache = createModelCache({ load });
  const [first, second] = await Promise.all([cache.load('a.glb'), cache.load('a.glb')]);
  const third = await cache.load('a.glb');
  expect(load).toHaveBeenCalledTimes(1);
  expect(new Set([first?.object, second?.object, third?.object]).size).toBe(3);

  first?.dispose();
  first?.dispose();
  third?.dispose();
  expect(disposed).toEqual([]);
  second?.dispose();
  expect(disposed.toSorted()).toEqual(['geometry', 'material', 'texture']);

  await cache.load('a.glb');
  expect(load).toHaveBeenCalledTimes(2);
});

test('a model that can’t be loaded is null, and a later call tries again', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const load = vi.fn(async () => createBox().model);
  load.mockRejectedValueOnce(new Error('404'));
  const cache = createModelCache({ load });
  expect(await Promise.all([cache.load('a.glb'), cache.load('a.glb')])).toEqual([null, null]);
  expect(load).toHaveBeenCalledTimes(1);
  expect(await cache.load('a.glb')).not.toBeNull();
  warn.mockRestore();
});
