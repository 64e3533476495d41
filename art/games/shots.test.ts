/*
 * Reads the files in the screenshots folder and fails with the names of those above 102,400 bytes.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/**
 * The slash at the end matters: without it, file names would resolve beside the folder.
 */
const folder = new URL('../../src/renderer/src/assets/screenshots/', import.meta.url);

test('no screenshot is larger than 100 KB, because the store shows many of them', () => {
  const large = readdirSync(folder).filter((file) => readFileSync(new URL(file, folder)).length > 100 * 1024);
  expect(large).toEqual([]);
});
