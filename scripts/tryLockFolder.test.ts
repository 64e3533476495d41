import { expect, test } from 'vitest';
import { tryLockFolder } from './tryLockFolder.mjs';

test('a folder can be locked only once, and independently of other folders', async () => {
  const folder = `/projects/${process.pid}`;
  expect(await tryLockFolder(folder)).toBeNull();
  expect(await tryLockFolder(folder)).toBeGreaterThan(0);
  expect(await tryLockFolder(`${folder}/copy`)).toBeNull();
});
