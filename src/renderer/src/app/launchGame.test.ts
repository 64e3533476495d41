// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { LaunchGameRequest } from '../../../shared/records/games.ts';
import { launchGame } from './launchGame.ts';

const sentRequests = vi.hoisted((): LaunchGameRequest[] => []);
const preparations = vi.hoisted((): (() => Promise<unknown>)[] => []);
vi.mock('../data/games/localGames.ts', () => ({
  getLocalGames: () => ({ running: { game: true, gameId: 'kite-loop' }, launchingGameId: 'pixie-climb' }),
  requestGameLaunch(request: LaunchGameRequest, prepare?: () => Promise<unknown>) {
    sentRequests.push(request);
    if (prepare) preparations.push(prepare);
  },
}));
vi.mock('../data/account/accountSession.ts', () => ({ getStreamer: () => ({ token: '' }) }));
vi.mock('../data/games/gameList.ts', () => ({ getStoreGames: () => [] }));
vi.mock('../data/account/webService.ts', () => ({ wakeRealtimeServer: () => Promise.resolve() }));
vi.mock('../data/settings/settingsSync.ts', () => ({ syncSettings: () => new Promise(() => {}) }));

test('launching a game that is running or being launched does not restart it', () => {
  launchGame('kite-loop');
  launchGame('pixie-climb');
  launchGame('cube-meld');
  expect(sentRequests).toEqual([
    { gameId: 'kite-loop', lang: 'en', focus: true },
    { gameId: 'cube-meld', lang: 'en' },
  ]);
});

test('a game waits at most 2 s for settings from the account', async () => {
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
