import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { connectToCapturePage, startJourney } from '../tests/startJourney.ts';
import '../tests/setup.ts';

/** A board in the capture window that knows so many viewers, beside the same likes with the window closed. */
const LIKERS = 20_000;
const LIKES_A_SECOND = 50;
/** Several copies of what the board has counted */
const ROUND_S = 7;
const FILL_S = 10;
const ROUNDS = 4;
const MOST = 1.5;
/** Two frames of a game: nobody sees that a gift comes so late. ms */
const UNSEEN = 33;

/** What runs in the launcher: `happen` is the benchmark's own room. */
type Launcher = typeof globalThis & { happen(event: string, record: unknown): void };

interface Cost {
  /** Of one core, % */
  busy: number;
  /** For how long a gift would have had to wait at most, ms */
  held: number;
}

const journey = await startJourney({
  isPackaged: true,
  env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
});
const { page, launcher } = journey;

/** So many viewers like, as evenly as the machine lets them. */
const like = (perSecond: number, seconds: number) =>
  launcher.app.evaluate(
    async (_electron, [likers, rate, length]) => {
      const { happen } = globalThis as Launcher;
      const { monitorEventLoopDelay } = process.getBuiltinModule('node:perf_hooks');
      const loop = monitorEventLoopDelay({ resolution: 5 });
      loop.enable();
      const [start, before] = [performance.now(), process.cpuUsage()];
      for (let n = 0; n < rate * length;) {
        const due = Math.min(rate * length, ((performance.now() - start) / 1000) * rate);
        for (; n < due; n++) {
          const user = { displayId: `viewer.number.${(n * 7919) % likers}`, nickname: 'Viewer' };
          happen('like', { count: 15, total: String(n), user });
        }
        await new Promise((next) => setTimeout(next, 5));
      }
      const { user, system } = process.cpuUsage(before);
      loop.disable();
      return { busy: (user + system) / 10 / (performance.now() - start), held: loop.max / 1e6 };
    },
    [LIKERS, perSecond, seconds] as const,
  );

/** The machine does other things as well. */
const measure = async (): Promise<Cost> => {
  const costs: Cost[] = [];
  for (let round = 0; round < ROUNDS; round++) costs.push(await like(LIKES_A_SECOND, ROUND_S));
  const least = (part: keyof Cost) => Math.min(...costs.map((cost) => cost[part]));
  return { busy: least('busy'), held: least('held') };
};

try {
  await page.evaluate(() => window.gameAPI?.tiktokConnect('mia'));
  await page.waitForFunction(
    async () => (await window.desktop?.ipc.invoke('tiktok:get-status'))?.status === 'connected',
  );
  const closed = await measure();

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
  const capture = await connectToCapturePage(journey);
  const board = capture.page.frameLocator('iframe[data-widget]');
  await board.locator('.waiting').waitFor();
  await like(LIKERS / FILL_S, FILL_S);
  const open = await measure();
  await board.getByText('@viewer').first().waitFor();

  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const copy = readFileSync(join(userData, 'overlay-totals.json'), 'utf8');
  const isFine =
    copy.includes('viewer') &&
    open.busy <= MOST * closed.busy &&
    open.held <= Math.max(UNSEEN, MOST * closed.held);
  const told = ({ busy, held }: Cost) =>
    `${busy.toFixed(1)} % of a core, held for ${held.toFixed(0)} ms at most`;
  console.log(
    `likers: the launcher with a board of ${LIKERS} in the capture window: ${told(open)}; window closed: ${told(closed)}; copies of ${(copy.length / 1000).toFixed(0)} kB`,
  );
  if (!isFine) process.exitCode = 1;
} finally {
  await journey.close();
}
