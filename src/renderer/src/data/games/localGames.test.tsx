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

const ipcListeners = new Map<string, (message: object) => void>();
const launched: string[] = [];
/** The version and the token of each request for a download. */
let downloadRequests: string[] = [];
/** The tokens that the web service accepts. */
let acceptedTokens: string[] = [];
vi.stubGlobal('desktop', {
  services: {},
  ipc: {
    on: (channel: string, listener: () => void) => (ipcListeners.set(channel, listener), () => {}),
    send: (_channel: string, { gameId }: { gameId: string }) => launched.push(gameId),
  },
});
vi.stubGlobal('api', {
  getInstalledGames: () => Promise.resolve([]),
  getRunningStatus: () => Promise.resolve({ game: false, gameId: null }),
  checkForUpdates: () => Promise.resolve([{ gameId: 'cube-meld', remoteVersion: '2.0.0' }]),
  downloadGame(gameId: string, _url: string, version: string, { accessToken }: { accessToken: string }) {
    downloadRequests.push(`${version} ${accessToken}`);
    const isAccepted = acceptedTokens.includes(accessToken);
    const result: DownloadComplete = {
      gameId,
      success: isAccepted,
      ...(!isAccepted && { failure: { code: 'signed-out' } }),
    };
    setTimeout(() => ipcListeners.get('games:download-complete')?.(result));
  },
});
const localGames = await import('./localGames.ts');
const { act } = await import('react');
const { createRoot } = await import('react-dom/client');
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
const Page = () => localGames.useLocalGames(({ installed }) => installed.size);
await act(async () => createRoot(document.createElement('div')).render(<Page />));

beforeEach(() => {
  Object.assign(account, { id: 'mia', token: 'old', isReached: true, renewal: 'renewed' });
  [downloadRequests, acceptedTokens] = [[], ['new']];
});

test.for<[string, Partial<typeof account>, string[], DownloadFailure['code'] | null]>([
  ['it is renewed, and the same version is downloaded', {}, ['2.0.0 old', '2.0.0 new'], null],
  [
    "it is not replaced by another account's token",
    { renewal: 'somebody else' },
    ['2.0.0 old'],
    'signed-out',
  ],
  ["the download fails if the token can't be renewed", { renewal: 'offline' }, ['2.0.0 old'], 'signed-out'],
  ['the download fails if there is no token at all', { isReached: false }, [], 'unreachable'],
])("if a download's token is refused, %s", async ([, state, expectedRequests, code]) => {
  Object.assign(account, state);
  await act(localGames.checkGameUpdates);
  await act(() => localGames.downloadGame('cube-meld'));
  expect(downloadRequests).toEqual(expectedRequests);
  const { failures, downloads, installed } = localGames.getLocalGames();
  expect(failures).toEqual(code ? [{ gameId: 'cube-meld', kind: 'download', details: { code } }] : []);
  expect([downloads.size, installed.has('cube-meld')]).toEqual([0, true]);
});

test('if several games are launched during preparation, only the last one starts', async () => {
  const prepared: (() => void)[] = [];
  const prepare = () => new Promise<void>((done) => void prepared.push(done));
  const launches = ['cube-meld', 'pixie-climb'].map((gameId) =>
    localGames.requestGameLaunch({ gameId, lang: 'en' }, prepare),
  );
  expect(localGames.getLocalGames().launchingGameId).toBe('pixie-climb');
  prepared.forEach((done) => done());
  await Promise.all(launches);
  expect(launched).toEqual(['pixie-climb']);
  const stopped = localGames.requestGameLaunch({ gameId: 'kite-loop', lang: 'en' }, prepare);
  vi.stubGlobal('api', { stopGame() {} });
  localGames.stopGame();
  prepared.at(-1)?.();
  await stopped;
  expect([launched, localGames.getLocalGames().launchingGameId]).toEqual([['pixie-climb'], null]);
});

test('when a game starts, messages about earlier crashes and failed launches are removed', () => {
  const update = { reason: 'launcher-update-required', gameId: 'pixie-climb' };
  const damaged = { reason: 'boot-failed', gameId: 'cube-meld' };
  act(() => {
    ipcListeners.get('game:crashed')?.('kite-loop' as never);
    for (const blocked of [update, damaged]) ipcListeners.get('game:launch-blocked')?.(blocked);
  });
  expect(localGames.getLocalGames().failures).toHaveLength(3);
  const opens = (gameId: string) =>
    act(() => ipcListeners.get('game:running-status')?.({ game: true, gameId }));
  opens('halo-stairs');
  expect(localGames.getLocalGames().failures).toEqual([]);
  act(() => ipcListeners.get('game:launch-blocked')?.({ ...damaged, gameId: 'halo-stairs' }));
  // This game was already running, so the message about its launch stays.
  opens('halo-stairs');
  expect(localGames.getLocalGames().failures).toHaveLength(1);
});

test('a game that is closed while its window is opening can be launched again at once', async () => {
  const reportStatus = (running: object) => act(() => ipcListeners.get('game:running-status')?.(running));
  await localGames.requestGameLaunch({ gameId: 'cube-meld', lang: 'en' }, () => Promise.resolve());
  reportStatus({ game: true, gameId: 'cube-meld' });
  expect(localGames.getLocalGames().launchingGameId).toBe('cube-meld');
  reportStatus({ game: false, gameId: null });
  expect(localGames.getLocalGames().launchingGameId).toBeNull();
});
