import { readdirSync, readFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import type {} from '../local/games/page/main.ts';
import { closeContexts, openBrowser } from '../tests/browser.ts';
import {
  connectToGamePage,
  installGame,
  launchGame,
  startJourney,
  signInAsStreamer,
} from '../tests/startJourney.ts';
import '../tests/setup.ts';

/**
 * An evening of twelve hours on stream in which everything goes wrong that can: each hour is a minute. The streamer stays
 * signed in, and all who need her token have the newest one.
 */
const HOUR_MS = 60_000;
/**
 * How long an access token lasts. The account library renews it from two minutes before its end on, and tries for up to
 * 30 s. If tokens lasted less than both together, one window would renew the session twice while another still tries with
 * the first refresh token: the accounts service takes that for a stolen one, and ends the session.
 */
const TOKEN_MS = 150_000;
const GAME = 'puddle-talk';
const GIFT = 11046;
const RENEWAL = 'POST /auth/v1/token';

const journey = await startJourney({ isPackaged: true });
const { page, services, launcher } = journey;
const { control } = services;

const wentWrong: string[] = [];
const report = (hour: number, what: string, troubles: string[]) => {
  console.log(`evening: hour ${hour}, ${what}: ${troubles.join(', ') || 'fine'}`);
  wentWrong.push(...troubles);
};

/** The launcher and all that it has started. */
function processesOf(root: number): number[] {
  const parents = readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .flatMap((name) => {
      try {
        const [, parent = ''] = /\) \S (\d+)/.exec(readFileSync(`/proc/${name}/stat`, 'utf8')) ?? [];
        return [{ pid: Number(name), parent: Number(parent) }];
      } catch {
        // It has just ended.
        return [];
      }
    });
  const below = (pid: number): number[] => [
    pid,
    ...parents.filter(({ parent }) => parent === pid).flatMap((child) => below(child.pid)),
  ];
  return below(root);
}

async function sleep(ms: number) {
  const all = processesOf(launcher.app.process().pid ?? 0);
  for (const pid of all) process.kill(pid, 'SIGSTOP');
  await wait(ms);
  for (const pid of all) process.kill(pid, 'SIGCONT');
}

const down = async (on: string, ms: number) => {
  control.addFault({ on, times: 1e9, cut: 'request' });
  await wait(ms);
  control.clearFaults();
};
const tooOften = { on: RENEWAL, status: 429, body: { code: 'over_request_rate_limit' } };
const hotel = { on: RENEWAL, status: 403, body: '<h1>Welcome to the Grand Hotel</h1>' };

const HOURS: readonly (readonly [what: string, happen: () => unknown])[] = [
  ['nothing happens', () => {}],
  ['too many renewals', () => control.addFault({ ...tooOften, times: 5 })],
  ['a hotel answers', () => control.addFault({ ...hotel, times: 12 })],
  ['the accounts service is away for 20 minutes', () => down('POST /auth/*', HOUR_MS / 3)],
  ['the computer sleeps', () => sleep(1.2 * TOKEN_MS)],
  [
    'it sleeps and wakes to a refusal',
    () => {
      control.addFault({ ...tooOften, times: 3 });
      return sleep(1.2 * TOKEN_MS);
    },
  ],
  ['a renewal gets no answer', () => control.addFault({ on: RENEWAL, delayMs: HOUR_MS })],
  ['the answer to a renewal is lost', () => control.addFault({ on: RENEWAL, cut: 'answer' })],
  ['all services are away for 20 minutes', () => down('*', HOUR_MS / 3)],
  [
    'the accounts service comes and goes',
    async () => {
      for (let time = 0; time < 4; time++) {
        await down('POST /auth/*', HOUR_MS / 12);
        await wait(HOUR_MS / 60);
      }
    },
  ],
  ['the accounts service is away for three hours', () => down('POST /auth/*', 1.2 * TOKEN_MS)],
  ['nothing happens', () => {}],
];

const tokenOf = (text: string | null | undefined) => text?.slice(-8) ?? 'none';

try {
  control.setTokenLifetime(TOKEN_MS / 1000);
  await signInAsStreamer(journey);
  await installGame(journey, GAME);
  await launchGame(journey, GAME);
  const { browser, game } = await connectToGamePage(journey, GAME);
  await game.waitForFunction(() => document.getElementById('height')?.textContent);
  // Then the stream comes over the relay, which asks for tokens as well.
  control.actInRoom({ do: 'fail', failure: 'network' });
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
   * Cuts the web link's connection and returns whether the audience sees a new scene afterwards: the link reconnects only
   * with the newest token. The scene is sent again until it shows, because Studio may still replace it: after an error,
   * Studio sends its own scene once the link is live again.
   */
  async function linkShows(text: string) {
    control.addFault({ on: '/overlay scene', cut: 'request' });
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

  let isOut = false;
  const guard = setInterval(() => {
    control.actInRoom({ do: 'gift', gift: GIFT });
    void page
      .getByPlaceholder('Password')
      .count()
      .then((count) => (isOut ||= count > 0))
      .catch(() => {});
  }, HOUR_MS / 20);

  for (const [index, [what, happen]] of HOURS.entries()) {
    await Promise.all([happen(), wait(HOUR_MS)]);
    const end = Date.now();
    const tokens = async () => {
      const inPage = await page.evaluate(() => {
        const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token')) ?? '';
        return (JSON.parse(localStorage.getItem(key) ?? '{}') as { access_token?: string }).access_token;
      });
      const inGame = await game.evaluate(() => window.gameAPI?.getSessionToken());
      const { token: inRelay } = (control.entries('/web-live live:authorize').at(-1)?.body ?? {}) as {
        token?: string;
      };
      const accounts = services.environment.ZANDERLOOP_ACCOUNTS_URL ?? '';
      const headers = { authorization: `Bearer ${inPage}` };
      const { ok } = await fetch(`${accounts}/auth/v1/user`, { headers });
      return { isGood: ok, all: [inPage, inGame, inRelay].map(tokenOf) };
    };
    // After a failure the account library rests for a minute.
    const patience = end + 2 * HOUR_MS;
    let now = await tokens();
    const isWell = () => now.isGood && new Set(now.all).size === 1;
    while (!isWell() && Date.now() < patience) {
      await wait(1000);
      now = await tokens();
    }
    const late = Math.round((Date.now() - end) / 1000);
    report(index + 1, `${what} (all have the new token ${late} s later)`, [
      ...(isOut ? ['she was thrown out'] : []),
      ...(isWell() ? [] : [`page, game and relay have ${now.all.join(', ')}, good: ${now.isGood}`]),
      ...((await linkShows(`Hour${index + 1}`)) ? [] : ['the web link has not come back']),
    ]);
    isOut = false;
  }
  clearInterval(guard);

  const heard = await game.evaluate(
    () => window.received.filter(({ channel }) => channel === 'tiktok:gift').length,
  );
  const credited = () =>
    new Set(
      control
        .entries('POST /api/gifts/ingest')
        .flatMap(({ body }) => (body as { events: { msgId: string }[] }).events.map(({ msgId }) => msgId)),
    ).size;
  for (let second = 0; credited() < heard && second < 60; second++) await wait(1000);
  report(HOURS.length, `${heard} gifts heard`, credited() < heard ? [`only ${credited()} credited`] : []);
  await browser.close();
  if (wentWrong.length > 0) process.exitCode = 1;
} finally {
  await closeContexts();
  await (await openBrowser()).close();
  await journey.close();
}
