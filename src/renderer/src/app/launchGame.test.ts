// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { LaunchGameRequest } from '../../../shared/records/games.ts';
import { launchGame } from './launchGame.ts';

const sentRequests = vi.hoisted((): LaunchGameRequest[] => []);
const preparations = vi.hoisted((): (() => Promise<unknown>)[] => []);
vi.mock('../data/games/localGames.ts', () => ({
  getLocalGames: () => ({ running: { game: true, gameId: 'kite-loop' }, launching: 'pixie-climb' }),
  requestGameLaunch(request: LaunchGameRequest, prepare?: () => Promise<unknown>) {
    sentRequests.push(request);
    if (prepare) preparations.push(prepare);
  },
}));
vi.mock('../data/account/accountSession.ts', () => ({ getStreamer: () => ({ token: '' }) }));
vi.mock('../data/games/gameList.ts', () => ({ getStoreGames: () => [] }));
vi.mock('../data/account/webService.ts', () => ({ wakeRealtimeServer: () => Promise.resolve() }));
vi.mock('../data/settings/settingsSync.ts', () => ({ syncSettings: () => new Promise(() => {}) }));

test('a game that runs is brought forward, and one on its way comes: none begins anew before the audience', () => {
  launchGame('kite-loop');
  launchGame('pixie-climb');
  launchGame('cube-meld');
  expect(sentRequests).toEqual([
    { gameId: 'kite-loop', lang: 'en', focus: true },
    { gameId: 'cube-meld', lang: 'en' },
  ]);
});

test('settings that never come from the account hold a game back for 2 s', async () => {
  vi.useFakeTimers();
  launchGame('cube-meld');
  const isReady = vi.fn();
  void preparations.at(-1)?.().then(isReady);
  await vi.advanceTimersByTimeAsync(1999);
  expect(isReady).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(isReady).toHaveBeenCalled();
  vi.useRealTimers();
});
