import { expect, test } from 'vitest';
import type { SceneElement } from '../../../../../shared/records/studio.ts';
import { mergeSceneVersions } from './mergeSceneVersions.ts';

const createScene = (ids: string) => Array.from(ids, (id) => ({ id }) as SceneElement);

test.each([
  ['a changed local order wins, and a remotely added element stays', 'abxc', 'abc', 'cab', 'cabx'],
  ['without changes to the local order, the remote order wins', 'cab', 'abc', 'abcn', 'cabn'],
  ['a locally added element keeps its position', 'abx', 'ab', 'nab', 'nabx'],
  ['deleting an element locally does not change the order', 'cab', 'abc', 'ac', 'ca'],
])('%s', (_, remoteIds, baseIds, localIds, expected) => {
  const ids = mergeSceneVersions(createScene(remoteIds), createScene(baseIds), createScene(localIds)).map(
    ({ id }) => id,
  );
  expect(ids.join('')).toBe(expected);
});
