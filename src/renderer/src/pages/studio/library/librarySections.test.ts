// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import type { AssetLibraryEntry } from '../../../../../shared/records/studio.ts';
import { searchEntries, getGameBadge, librarySections } from './librarySections.ts';

const entry = (assetId: string, fields: Partial<AssetLibraryEntry>): AssetLibraryEntry => ({
  assetId,
  section: 'general',
  name: assetId,
  url: '',
  width: 100,
  height: 100,
  thumb: '',
  ...fields,
});
const winsEntry = entry('wins', {
  section: 'game',
  gameIds: ['ollies-stack', 'cube-meld'],
  gameLabels: ["Ollie's Stack", 'Cube Meld'],
});
const lightEntry = entry('light', { section: 'game', gameId: 'pixie-climb', gameLabel: 'Pixie Climb' });
const entries = [
  lightEntry,
  winsEntry,
  entry('goal', { group: 'goals', desc: 'Counts likes' }),
  entry('odd', {}),
];

const listSections = (group: Parameters<typeof librarySections>[1], game: string, query = '') =>
  librarySections(searchEntries(entries, query), group, game).map(
    ({ id, entries: sectionEntries }) => `${id}: ${sectionEntries.map(({ assetId }) => assetId).join(' ')}`,
  );

test('the library starts with the widgets of the scene’s game, and ends with those of other games', () => {
  expect(listSections('all', 'cube-meld')).toEqual([
    'scene: wins',
    'goals: goal',
    'stats: odd',
    'other-games: light',
  ]);
  expect(listSections('all', 'custom')).toEqual(['goals: goal', 'stats: odd', 'other-games: light wins']);
  expect(listSections('game', 'cube-meld')).toEqual(['game: wins light']);
  expect(listSections('text', 'cube-meld')).toEqual([]);
});

test('a search compares names, descriptions and the titles of games', () => {
  expect(listSections('all', 'custom', ' LIKES ')).toEqual(['goals: goal']);
  expect(listSections('all', 'custom', 'pixie')).toEqual(['other-games: light']);
  expect([getGameBadge(winsEntry, 'cube-meld'), getGameBadge(lightEntry, 'cube-meld')]).toEqual([
    'Cube Meld +1',
    'Pixie Climb',
  ]);
});
