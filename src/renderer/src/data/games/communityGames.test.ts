// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { formatCommunityCount, isNewCommunityGame, readCommunityGames } from './communityGames.ts';

const ID = 'g-abcdefgh12';
const readGame = (fields: object) => readCommunityGames([{ id: ID, ...fields }])[0];

test.for([
  ['a long title', { title: 'x'.repeat(80) }, { title: 'x'.repeat(60) }],
  ['no title', { title: '' }, { title: 'Untitled game' }],
  ['a title of spaces', { title: '  ' }, { title: '  ' }],
  ['a picture from elsewhere', { thumb: 'https://x.example/a.png' }, { thumb: null }],
  ['a picture of another kind', { thumb: 'data:image/gif;base64,AA==' }, { thumb: null }],
  ['a picture', { thumb: 'data:image/webp;base64,AA==' }, { thumb: 'data:image/webp;base64,AA==' }],
  ['odd figures', { likes: '12', plays: -3 }, { likes: 12, plays: 0 }],
  ['no date', { publishedAt: 'yesterday' }, { publishedAt: null }],
  ['a remix of nothing', { remixOf: { id: ID, title: '' } }, { remixOf: null }],
] as const)('a community game with %s', ([, fields, result]) => {
  expect(readGame(fields)).toMatchObject(result);
});

test('entries without a valid id are left out', () => {
  const entries = [{ id: 'g-ABCDEFGH12' }, { id: 'g-short' }, { id: 7 }, null, 'g'];
  expect(readCommunityGames(entries)).toEqual([]);
  expect(readCommunityGames({ id: ID })).toEqual([]);
});

test.for([
  [29, 0, true],
  [31, 0, false],
  [29, 1, false],
])('a game that was published %i days ago and has %i likes is new: %s', ([days, likes, isNew]) => {
  const publishedAt = new Date(Date.now() - Number(days) * 86_400_000).toISOString();
  expect(isNewCommunityGame({ likes: Number(likes), plays: 0, publishedAt })).toBe(isNew);
});

test.for([
  [999, '999'],
  [1000, '1.0K'],
  [1250, '1.3K'],
  [9999, '10.0K'],
  [10_000, '10K'],
  [999_999, '1000K'],
  [1_000_000, '1.0M'],
  [12_345_678, '12M'],
] as const)('%i is shown as %s', ([value, text]) => expect(formatCommunityCount(value)).toBe(text));
