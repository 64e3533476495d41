import { expect, test } from 'vitest';
import type { SceneElement } from '../../../../../shared/records/studio.ts';
import { mergeSceneVersions } from './mergeSceneVersions.ts';

const createScene = (ids: string) => Array.from(ids, (id) => ({ id }) as SceneElement);

test.each([
  ['her order holds, and the other computer’s new element stays', 'abxc', 'abc', 'cab', 'cabx'],
  ['without one of hers, the other’s holds', 'cab', 'abc', 'abcn', 'cabn'],
  ['a new one of hers lies where she has put it', 'abx', 'ab', 'nab', 'nabx'],
  ['one taken away is no new order', 'cab', 'abc', 'ac', 'ca'],
])('%s', (_, remoteIds, baseIds, localIds, expected) => {
  const ids = mergeSceneVersions(createScene(remoteIds), createScene(baseIds), createScene(localIds)).map(({ id }) => id);
  expect(ids.join('')).toBe(expected);
});
