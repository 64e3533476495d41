// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import type { AssetLibraryEntry } from '../../../../../shared/records/studio.ts';
import { findEntries, gameBadge, librarySections } from './librarySections.ts';

const entry = (assetId: string, more: Partial<AssetLibraryEntry>): AssetLibraryEntry => ({
  assetId,
  section: 'general',
  name: assetId,
  url: '',
  width: 100,
  height: 100,
  thumb: '',
  ...more,
});
const wins = entry('wins', {
  section: 'game',
  gameIds: ['ollies-stack', 'cube-meld'],
  gameLabels: ["Ollie's Stack", 'Cube Meld'],
});
const light = entry('light', { section: 'game', gameId: 'pixie-climb', gameLabel: 'Pixie Climb' });
const entries = [light, wins, entry('goal', { group: 'goals', desc: 'Counts likes' }), entry('odd', {})];

const ids = (group: Parameters<typeof librarySections>[1], game: string, query = '') =>
  librarySections(findEntries(entries, query), group, game).map(
    ({ id, entries: found }) => `${id}: ${found.map(({ assetId }) => assetId).join(' ')}`,
  );

test('the library begins with what the scene’s own game brings along, and ends with the other games', () => {
  expect(ids('all', 'cube-meld')).toEqual(['scene: wins', 'goals: goal', 'stats: odd', 'other-games: light']);
  expect(ids('all', 'custom')).toEqual(['goals: goal', 'stats: odd', 'other-games: light wins']);
  expect(ids('game', 'cube-meld')).toEqual(['game: wins light']);
  expect(ids('text', 'cube-meld')).toEqual([]);
});

test('a search finds names, descriptions and the titles of games', () => {
  expect(ids('all', 'custom', ' LIKES ')).toEqual(['goals: goal']);
  expect(ids('all', 'custom', 'pixie')).toEqual(['other-games: light']);
  expect([gameBadge(wins, 'cube-meld'), gameBadge(light, 'cube-meld')]).toEqual([
    'Cube Meld +1',
    'Pixie Climb',
  ]);
});
