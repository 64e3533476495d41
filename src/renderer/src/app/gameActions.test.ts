// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { LaunchGameRequest } from '../../../shared/records/games.ts';
import { launchGame } from './gameActions.ts';

const sent = vi.hoisted((): LaunchGameRequest[] => []);
vi.mock('../data/games/gameShelf.ts', () => ({
  getGameShelf: () => ({ running: { game: true, gameId: 'kite-loop' } }),
  sendLaunch: (request: LaunchGameRequest) => sent.push(request),
}));
vi.mock('../data/account/accountSession.ts', () => ({ getStreamer: () => ({ token: '' }) }));
vi.mock('../data/games/gameList.ts', () => ({ getStoreGames: () => [] }));
vi.mock('../data/settings/settingsSync.ts', () => ({}));

test('a game that runs is brought forward, never begun anew before the audience', () => {
  launchGame('kite-loop');
  launchGame('cube-meld');
  expect(sent).toEqual([
    { gameId: 'kite-loop', lang: 'en', focus: true },
    { gameId: 'cube-meld', lang: 'en' },
  ]);
});
