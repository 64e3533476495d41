// Plays an evening of twelve hours on stream in which many things fail, such as the accounts service or the
// internet connection. Checks after each hour that the streamer is still signed in, and that the launcher,
// the game and the realtime server have the newest access token.
import { readdirSync, readFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import type {} from '../local/games/page/main.ts';
import { releaseBrowserContexts, openBrowser } from '../tests/browser.ts';
import {
  connectToGamePage,
  installGame,
  launchGame,
  startLauncherWithServices,
  signInAsStreamer,
} from '../tests/startLauncherWithServices.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

/** Each hour of the evening takes one minute. */
const HOUR_MS = 60_000;
/**
 * How long an access token lasts, in ms. The account library renews a token two minutes before its end, and
 * retries for up to 30 s. A token must last as long as both together. Otherwise, one window would renew the
 * session twice while another one still retries with the first refresh token. The accounts service would take
 * that token for a stolen one, and end the session.
 */
const TOKEN_MS = 150_000;
const GAME = 'puddle-talk';
const GIFT = 11046;
const RENEWAL_REQUEST = 'POST /auth/v1/token';

const launcherWithServices = await startLauncherWithServices({ isPackaged: true });
const { page, services, launcher } = launcherWithServices;
const { testControls } = services;

const report = (hour: number, description: string, problems: string[]) => {
  reportResult(`evening: hour ${hour}, ${description}:`, {
    value: problems.length,
    limit: 0,
    unit: 'problems',
  });
  for (const problem of problems) console.log(problem);
};

/** Returns the ids of the launcher's process and of all processes that it has started. */
function listProcesses(root: number): number[] {
  const parents = readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .flatMap((name) => {
      try {
        const [, parent = ''] = /\) \S (\d+)/.exec(readFileSync(`/proc/${name}/stat`, 'utf8')) ?? [];
        return [{ pid: Number(name), parent: Number(parent) }];
      } catch {
        // The process has just ended.
        return [];
      }
    });
  const listWithChildren = (pid: number): number[] => [
    pid,
    ...parents.filter(({ parent }) => parent === pid).flatMap((child) => listWithChildren(child.pid)),
  ];
  return listWithChildren(root);
}

async function suspendLauncher(ms: number) {
  const all = listProcesses(launcher.app.process().pid ?? 0);
  for (const pid of all) process.kill(pid, 'SIGSTOP');
  await wait(ms);
  for (const pid of all) process.kill(pid, 'SIGCONT');
}

const failRequests = async (on: string, ms: number) => {
  testControls.addFault({ on, times: 1e9, cut: 'request' });
  await wait(ms);
  testControls.clearFaults();
};
const rateLimitFault = { on: RENEWAL_REQUEST, status: 429, body: { code: 'over_request_rate_limit' } };
const hotelPageFault = { on: RENEWAL_REQUEST, status: 403, body: '<h1>Welcome to the Grand Hotel</h1>' };

const HOURS: readonly (readonly [description: string, startProblem: () => unknown])[] = [
  ['no failures', () => {}],
  [
    'the accounts service refuses to renew the session 5 times',
    () => testControls.addFault({ ...rateLimitFault, times: 5 }),
  ],
  [
    'the login page of a hotel’s Wi-Fi answers instead of the accounts service',
    () => testControls.addFault({ ...hotelPageFault, times: 12 }),
  ],
  ['the accounts service can’t be reached for 20 minutes', () => failRequests('POST /auth/*', HOUR_MS / 3)],
  ['the computer sleeps', () => suspendLauncher(1.2 * TOKEN_MS)],
  [
    'the computer sleeps, and then the accounts service refuses to renew the session 3 times',
    () => {
      testControls.addFault({ ...rateLimitFault, times: 3 });
      return suspendLauncher(1.2 * TOKEN_MS);
    },
  ],
  [
    'a request to renew the session gets no response',
    () => testControls.addFault({ on: RENEWAL_REQUEST, delayMs: HOUR_MS }),
  ],
  [
    'the session is renewed, but the response is lost',
    () => testControls.addFault({ on: RENEWAL_REQUEST, cut: 'answer' }),
  ],
  ['no service can be reached for 20 minutes', () => failRequests('*', HOUR_MS / 3)],
  [
    'the accounts service fails for 5 minutes, four times',
    async () => {
      for (let time = 0; time < 4; time++) {
        await failRequests('POST /auth/*', HOUR_MS / 12);
        await wait(HOUR_MS / 60);
      }
    },
  ],
  [
    'the accounts service can’t be reached for three hours',
    () => failRequests('POST /auth/*', 1.2 * TOKEN_MS),
  ],
  ['no failures', () => {}],
];

const shortenToken = (text: string | null | undefined) => text?.slice(-8) ?? 'none';

try {
  testControls.setTokenLifetime(TOKEN_MS / 1000);
  await signInAsStreamer(launcherWithServices);
  await installGame(launcherWithServices, GAME);
  await launchGame(launcherWithServices, GAME);
  const { browser, game } = await connectToGamePage(launcherWithServices, GAME);
  await game.waitForFunction(() => document.getElementById('height')?.textContent);
  // From now on, direct connections to TikTok fail. The events then come through the relay, for which the
  // launcher also needs access tokens.
  testControls.actInRoom({ do: 'fail', failure: 'network' });
  await game.evaluate(() => window.gameAPI?.tiktokConnect('mia'));

  const opened = launcher.app.waitForEvent('window');
  await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), 'ollies-stack');
  const studio = await opened;
  await studio.getByRole('button', { name: 'Live Connection and capture', exact: true }).first().click();
  await studio.getByRole('tab', { name: 'Paste a link' }).click();
  await studio.getByRole('button', { name: 'Start link', exact: true }).first().click();
  await studio.getByRole('button', { name: 'Stop link' }).first().waitFor();
  const source = await (await openBrowser()).newPage();
  await source.goto(await studio.getByRole('textbox', { name: 'Web source' }).inputValue());

  /**
   * Tests whether the hosted link survives a lost connection: the launcher can reconnect only with its newest
   * access token. Cuts the connection, sends a scene with this text, and returns whether the link's page
   * shows the text. The scene is sent repeatedly, because Studio may replace it with its own scene after the
   * reconnection.
   */
  async function canShowOnLink(text: string) {
    testControls.addFault({ on: '/overlay scene', cut: 'request' });
    const frame = source.locator(`iframe[src*="${text}"]`);
    for (let time = 0; time < 60; time++) {
      await page.evaluate((words) => {
        const url = `file:///app/overlays/text_label.html?text=${words}`;
        const layout = [{ id: 'a', url, x: 0, y: 0, width: 640, height: 140 }];
        window.desktop?.ipc.send('studio:update-overlay-layout', { mode: 'link', layout });
      }, text);
      await wait(500);
      if (await frame.isVisible()) return true;
    }
    return false;
  }

  let wasSignedOut = false;
  const giftTimer = setInterval(() => {
    testControls.actInRoom({ do: 'gift', gift: GIFT });
    void page
      .getByPlaceholder('Password')
      .count()
      .then((count) => (wasSignedOut ||= count > 0))
      .catch(() => {});
  }, HOUR_MS / 20);

  for (const [index, [description, startProblem]] of HOURS.entries()) {
    await Promise.all([startProblem(), wait(HOUR_MS)]);
    const end = Date.now();
    const readTokens = async () => {
      const pageToken = await page.evaluate(() => {
        const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token')) ?? '';
        return (JSON.parse(localStorage.getItem(key) ?? '{}') as { access_token?: string }).access_token;
      });
      const gameToken = await game.evaluate(() => window.gameAPI?.getSessionToken());
      const { token: relayToken } = (testControls.listRequests('/web-live live:authorize').at(-1)?.body ??
        {}) as {
        token?: string;
      };
      const accounts = services.launcherEnvironment.ZANDERLOOP_ACCOUNTS_URL ?? '';
      const headers = { authorization: `Bearer ${pageToken}` };
      const { ok } = await fetch(`${accounts}/auth/v1/user`, { headers });
      return { isValid: ok, tokensInUse: [pageToken, gameToken, relayToken].map(shortenToken) };
    };
    // After a failure, the account library waits for a minute before it tries again.
    const deadline = end + 2 * HOUR_MS;
    let state = await readTokens();
    const isHealthy = () => state.isValid && new Set(state.tokensInUse).size === 1;
    while (!isHealthy() && Date.now() < deadline) {
      await wait(1000);
      state = await readTokens();
    }
    const delaySeconds = Math.round((Date.now() - end) / 1000);
    report(index + 1, `${description} (all tokens are up to date ${delaySeconds} s later)`, [
      ...(wasSignedOut ? ['the streamer was signed out'] : []),
      ...(isHealthy()
        ? []
        : [
            `the launcher page, the game and the relay use the tokens ${state.tokensInUse.join(', ')}, and the first one is ${state.isValid ? 'valid' : 'invalid'}`,
          ]),
      ...((await canShowOnLink(`Hour${index + 1}`)) ? [] : ['the hosted link has not reconnected']),
    ]);
    wasSignedOut = false;
  }
  clearInterval(giftTimer);

  const receivedGifts = await game.evaluate(
    () => window.received.filter(({ channel }) => channel === 'tiktok:gift').length,
  );
  const countUploadedGifts = () =>
    new Set(
      testControls
        .listRequests('POST /api/gifts/ingest')
        .flatMap(({ body }) => (body as { events: { msgId: string }[] }).events.map(({ msgId }) => msgId)),
    ).size;
  for (let second = 0; countUploadedGifts() < receivedGifts && second < 60; second++) await wait(1000);
  report(
    HOURS.length,
    `the game has received ${receivedGifts} gifts`,
    countUploadedGifts() < receivedGifts ? [`only ${countUploadedGifts()} were uploaded to the account`] : [],
  );
  await browser.close();
} finally {
  await releaseBrowserContexts();
  await (await openBrowser()).close();
  await launcherWithServices.close();
}
