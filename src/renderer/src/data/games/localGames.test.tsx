// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import type { DownloadComplete, DownloadFailure } from '../../../../shared/records/games.ts';

const account = vi.hoisted(() => ({ id: 'mia', token: 'old', isReached: true, renewal: 'renewed' }));
vi.mock('../account/supabaseClient.ts', () => ({
  getCurrentSession: () =>
    account.isReached
      ? Promise.resolve({ access_token: account.token, user: { id: account.id } })
      : Promise.reject(new Error('offline')),
}));
vi.mock('../account/accountSession.ts', () => ({
  getStreamer: () => ({ token: 'old' }),
  renewSession() {
    if (account.renewal === 'renewed') account.token = 'new';
    if (account.renewal === 'somebody else') account.id = 'rui';
    return Promise.resolve(account.renewal === 'offline' ? 'offline' : 'renewed');
  },
}));

const heard = new Map<string, (message: object) => void>();
const launched: string[] = [];
/** The version and the token that each download was asked for with. */
let asked: string[] = [];
/** A web service that takes these tokens. */
let taken: string[] = [];
vi.stubGlobal('desktop', {
  services: {},
  ipc: {
    on: (channel: string, listener: () => void) => (heard.set(channel, listener), () => {}),
    send: (_channel: string, { gameId }: { gameId: string }) => launched.push(gameId),
  },
});
vi.stubGlobal('api', {
  getInstalledGames: () => Promise.resolve([]),
  getRunningStatus: () => Promise.resolve({ game: false, gameId: null }),
  checkForUpdates: () => Promise.resolve([{ gameId: 'cube-meld', remoteVersion: '2.0.0' }]),
  downloadGame(gameId: string, _url: string, version: string, { accessToken }: { accessToken: string }) {
    asked.push(`${version} ${accessToken}`);
    const isTaken = taken.includes(accessToken);
    const outcome: DownloadComplete = {
      gameId,
      success: isTaken,
      ...(!isTaken && { failure: { code: 'signed-out' } }),
    };
    setTimeout(() => heard.get('games:download-complete')?.(outcome));
  },
});
const shelf = await import('./localGames.ts');
const { act } = await import('react');
const { createRoot } = await import('react-dom/client');
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
const Page = () => shelf.useLocalGames(({ installed }) => installed.size);
await act(async () => createRoot(document.createElement('div')).render(<Page />));

beforeEach(() => {
  Object.assign(account, { id: 'mia', token: 'old', isReached: true, renewal: 'renewed' });
  [asked, taken] = [[], ['new']];
});

test.for<[string, Partial<typeof account>, string[], DownloadFailure['code'] | null]>([
  ['is renewed once, and the same version comes', {}, ['2.0.0 old', '2.0.0 new'], null],
  ['is never that of somebody else', { renewal: 'somebody else' }, ['2.0.0 old'], 'signed-out'],
  ['stays while the account can’t be reached', { renewal: 'offline' }, ['2.0.0 old'], 'signed-out'],
  ['isn’t even known without a connection', { isReached: false }, [], 'unreachable'],
])('the token of a download that is refused %s', async ([, state, tries, code]) => {
  Object.assign(account, state);
  await act(shelf.checkGameUpdates);
  await act(() => shelf.downloadGame('cube-meld'));
  expect(asked).toEqual(tries);
  const { failures, downloads, installed } = shelf.getLocalGames();
  expect(failures).toEqual(code ? [{ gameId: 'cube-meld', of: 'download', why: { code } }] : []);
  expect([downloads.size, installed.has('cube-meld')]).toEqual([0, true]);
});

test('of games that are chosen while the first is being prepared, only the last one opens', async () => {
  const ready: (() => void)[] = [];
  const prepare = () => new Promise<void>((done) => void ready.push(done));
  const launches = ['cube-meld', 'pixie-climb'].map((gameId) =>
    shelf.requestGameLaunch({ gameId, lang: 'en' }, prepare),
  );
  expect(shelf.getLocalGames().launching).toBe('pixie-climb');
  ready.forEach((done) => done());
  await Promise.all(launches);
  expect(launched).toEqual(['pixie-climb']);
  const stopped = shelf.requestGameLaunch({ gameId: 'kite-loop', lang: 'en' }, prepare);
  vi.stubGlobal('api', { stopGame() {} });
  shelf.stopGame();
  ready.at(-1)?.();
  await stopped;
  expect([launched, shelf.getLocalGames().launching]).toEqual([['pixie-climb'], null]);
});

test('a game that opens is the way back: nothing is spoken of any more that ended one or kept it from starting', () => {
  const update = { reason: 'launcher-update-required', gameId: 'pixie-climb' };
  const damaged = { reason: 'boot-failed', gameId: 'cube-meld' };
  act(() => {
    heard.get('game:crashed')?.('kite-loop' as never);
    for (const blocked of [update, damaged]) heard.get('game:launch-blocked')?.(blocked);
  });
  expect(shelf.getLocalGames().failures).toHaveLength(3);
  const opens = (gameId: string) => act(() => heard.get('game:running-status')?.({ game: true, gameId }));
  opens('halo-stairs');
  expect(shelf.getLocalGames().failures).toEqual([]);
  // It is there, but not whole.
  act(() => heard.get('game:launch-blocked')?.({ ...damaged, gameId: 'halo-stairs' }));
  opens('halo-stairs');
  expect(shelf.getLocalGames().failures).toHaveLength(1);
});
