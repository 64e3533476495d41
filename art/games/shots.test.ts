import { readdirSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';

const folder = new URL('../../src/renderer/src/assets/screenshots/', import.meta.url);
const recipes = readdirSync(new URL('shots/', import.meta.url)).map((file) => basename(file, '.ts'));

test('each game in `shots/` has three screenshots, and there are no others', () => {
  const wanted = recipes.flatMap((game) => [1, 2, 3].map((n) => `${game}-${n}.jpg`));
  expect(readdirSync(folder).toSorted()).toEqual(wanted.toSorted());
});

test('no screenshot is larger than 100 KB, because the store shows many of them', () => {
  const large = readdirSync(folder).filter((file) => readFileSync(new URL(file, folder)).length > 100 * 1024);
  expect(large).toEqual([]);
});
