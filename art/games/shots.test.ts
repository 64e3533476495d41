import { readdirSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';

const folder = new URL('../../src/renderer/src/assets/screenshots/', import.meta.url);
const recipes = readdirSync(new URL('shots/', import.meta.url)).map((file) => basename(file, '.ts'));

test('each game with a recipe has its three pictures, and no other has any', () => {
  const wanted = recipes.flatMap((game) => [1, 2, 3].map((n) => `${game}-${n}.jpg`));
  expect(readdirSync(folder).toSorted()).toEqual(wanted.toSorted());
});

test('none is larger than a store full of them can be', () => {
  const large = readdirSync(folder).filter((file) => readFileSync(new URL(file, folder)).length > 100 * 1024);
  expect(large).toEqual([]);
});
