import { expect, test } from 'vitest';
import { lockProjectFolder } from './lockProjectFolder.mjs';

test('a folder can be locked only once, and independently of other folders', async () => {
  const folder = `/projects/${process.pid}`;
  expect(await lockProjectFolder(folder)).toBeNull();
  expect(await lockProjectFolder(folder)).toBeGreaterThan(0);
  expect(await lockProjectFolder(`${folder}/copy`)).toBeNull();
});
