// Measures what a like leaderboard with 20,000 viewers costs the launcher while it is open in the capture
// window. The baseline is the same number of likes with the capture window closed.
import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { connectToCaptureWindow, startLauncherWithServices } from '../tests/startLauncherWithServices.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

/** The number of viewers who like. */
const VIEWERS = 20_000;
const LIKES_A_SECOND = 50;
/** Long enough for the widget to send its backup several times. */
const ROUND_S = 7;
const FILL_S = 10;
const ROUNDS = 4;
const MAX_RATIO = 1.5;
/** Two frames of a game, in ms. A gift may be delayed for this long, because nobody notices it. */
const UNNOTICED_DELAY_MS = 33;

/** The launcher's global object. `emitRoomEvent` emits an event of the simulated TikTok room. */
type LauncherGlobals = typeof globalThis & { emitRoomEvent(event: string, record: unknown): void };

interface Cost {
  /** Use of one processor core, in percent. */
  cpuPercent: number;
  /** The longest time for which the main process was blocked, in ms. */
  blockedMs: number;
}

const launcherWithServices = await startLauncherWithServices({
  isPackaged: true,
  env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
});
const { page, launcher } = launcherWithServices;

/** Sends likes at a constant rate, and measures the launcher's main process meanwhile. */
const sendLikes = (perSecond: number, seconds: number) =>
  launcher.app.evaluate(
    async (_electron, [viewerCount, rate, length]) => {
      const { emitRoomEvent } = globalThis as LauncherGlobals;
      const { monitorEventLoopDelay } = process.getBuiltinModule('node:perf_hooks');
      const loop = monitorEventLoopDelay({ resolution: 5 });
      loop.enable();
      const [start, before] = [performance.now(), process.cpuUsage()];
      for (let n = 0; n < rate * length;) {
        const due = Math.min(rate * length, ((performance.now() - start) / 1000) * rate);
        for (; n < due; n++) {
          const user = { displayId: `viewer.number.${(n * 7919) % viewerCount}`, nickname: 'Viewer' };
          emitRoomEvent('like', { count: 15, total: String(n), user });
        }
        await new Promise((next) => setTimeout(next, 5));
      }
      const { user, system } = process.cpuUsage(before);
      loop.disable();
      return { cpuPercent: (user + system) / 10 / (performance.now() - start), blockedMs: loop.max / 1e6 };
    },
    [VIEWERS, perSecond, seconds] as const,
  );

/** The best values of several rounds: other programs can only make them worse. */
const measure = async (): Promise<Cost> => {
  const costs: Cost[] = [];
  for (let round = 0; round < ROUNDS; round++) costs.push(await sendLikes(LIKES_A_SECOND, ROUND_S));
  const getLowest = (part: keyof Cost) => Math.min(...costs.map((cost) => cost[part]));
  return { cpuPercent: getLowest('cpuPercent'), blockedMs: getLowest('blockedMs') };
};

try {
  await page.evaluate(() => window.gameAPI?.tiktokConnect('mia'));
  await page.waitForFunction(
    async () => (await window.desktop?.ipc.invoke('tiktok:get-status'))?.status === 'connected',
  );
  const closedCost = await measure();

  await page.evaluate(async () => {
    const library = await window.desktop?.ipc.invoke('studio:get-asset-library');
    const { url = '' } = library?.find(({ kind }) => kind === 'like_leaderboard') ?? {};
    window.desktop?.ipc.send('studio:open-overlay', { gameId: 'custom' });
    window.desktop?.ipc.send('studio:update-overlay-layout', {
      mode: 'window',
      canvas: { width: 1080, height: 1920, background: 'transparent' },
      layout: [{ id: 'board', url, x: 40, y: 40, width: 460, height: 430 }],
    });
  });
  const capture = await connectToCaptureWindow(launcherWithServices);
  const board = capture.page.frameLocator('iframe[data-widget]');
  await board.locator('.waiting').waitFor();
  await sendLikes(VIEWERS / FILL_S, FILL_S);
  const openCost = await measure();
  await board.getByText('@viewer').first().waitFor();

  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const backup = readFileSync(join(userData, 'overlay-totals.json'), 'utf8');
  if (!backup.includes('viewer')) throw new Error("The launcher hasn't saved the leaderboard's backup");
  const withLeaderboard = `with a leaderboard of ${VIEWERS} viewers in the capture window`;
  reportResult(`likers: ${withLeaderboard}, the launcher's use of a processor core is`, {
    value: openCost.cpuPercent,
    limit: MAX_RATIO * closedCost.cpuPercent,
    unit: '%',
    baseline: { 'with the window closed': closedCost.cpuPercent },
  });
  reportResult(`likers: ${withLeaderboard}, a gift waits for up to`, {
    value: openCost.blockedMs,
    limit: Math.max(UNNOTICED_DELAY_MS, MAX_RATIO * closedCost.blockedMs),
    baseline: { 'with the window closed': closedCost.blockedMs },
  });
} finally {
  await launcherWithServices.close();
}
