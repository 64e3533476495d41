import { expect, test } from 'vitest';
import { lockFolder } from './lockFolder.mjs';

test('a folder can be locked only once, and independently of other folders', async () => {
  const folder = `/projects/${process.pid}`;
  expect(await lockFolder(folder)).toBeNull();
  expect(await lockFolder(folder)).toBeGreaterThan(0);
  expect(await lockFolder(`${folder}/copy`)).toBeNull();
});
