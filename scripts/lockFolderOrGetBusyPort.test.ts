import { expect, test } from 'vitest';
import { lockFolderOrGetBusyPort } from './lockFolderOrGetBusyPort.mjs';

test('a folder can be locked only once, and independently of other folders', async () => {
  const folder = `/projects/${process.pid}`;
  expect(await lockFolderOrGetBusyPort(folder)).toBeNull();
  expect(await lockFolderOrGetBusyPort(folder)).toBeGreaterThan(0);
  expect(await lockFolderOrGetBusyPort(`${folder}/copy`)).toBeNull();
});
