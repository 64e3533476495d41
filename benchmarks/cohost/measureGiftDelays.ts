import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import {
  connectToGamePage,
  installGame,
  launchGame,
  startLauncherWithServices,
} from '../../tests/startLauncherWithServices.ts';

const GAME = 'cube-meld';
const ROUNDS = 8;
const GIFTS = 100;
/** The account with which `startLauncherWithServices` signs in. */
const EMAIL = 'streamer@example.com';

type LauncherGlobals = typeof globalThis & { emitRoomEvent(event: string, record: unknown): void };
type GameWindow = Window & { delays: number[] };

/**
 * Measures how long each gift needs to reach the game, in ms, in three cases:
 * - `withCohost`: the co-host and the coach are connected
 * - `withFailingCohost`: their server closes these connections again and again
 * - `withoutCohost`: neither is connected
 *
 * The cases take turns, because the computer's load changes.
 */
export async function measureGiftDelays(): Promise<
  Record<'withCohost' | 'withFailingCohost' | 'withoutCohost', number[]>
> {
  const launcherWithServices = await startLauncherWithServices({
    isPackaged: true,
    env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
  });
  const { page, token, services, launcher } = launcherWithServices;
  const { addFault, clearFaults, sendCoachTip } = services.testControls;
  try {
    await installGame(launcherWithServices, GAME);
    await launchGame(launcherWithServices, GAME);
    const { browser, game } = await connectToGamePage(launcherWithServices, GAME);
    await game.waitForFunction(() => document.getElementById('height')?.textContent);
    await game.evaluate(() => window.gameAPI?.tiktokConnect('mia'));
    await game.getByRole('button', { name: 'Leave' }).waitFor();
    await game.evaluate(() => {
      // Don't draw the game: this would hide the time that the gifts need.
      window.requestAnimationFrame = () => 0;
      const delays: number[] = [];
      window.gameAPI?.onTiktokGift(({ msgId }) =>
        delays.push(performance.timeOrigin + performance.now() - Number(msgId)),
      );
      Object.assign(window, { delays });
    });
    // Switch on the co-host, but show it nowhere: it then receives all events without speaking.
    await page.evaluate(() => window.api?.puddle.set({ on: true, mode: 'widget' }));

    const signIn = (accessToken: string | null) =>
      page.evaluate((next) => window.desktop?.ipc.send('live:auth', next), accessToken);
    const connect = async () => {
      await signIn(token);
      await page.evaluate(() => window.api?.puddle.alive());
    };
    const isConnected = async () =>
      sendCoachTip(EMAIL, 'none') && (await page.evaluate(() => window.api?.puddle.get()))?.status.connected;

    const sendGifts = async () => {
      await game.evaluate(() => void ((window as unknown as GameWindow).delays.length = 0));
      await launcher.app.evaluate(async (_electron, gifts) => {
        for (let gift = 0; gift < gifts; gift++) {
          (globalThis as LauncherGlobals).emitRoomEvent('gift', {
            common: { msgId: String(performance.timeOrigin + performance.now()) },
            giftId: '5655',
            repeatCount: 1,
            gift: { name: 'Rose', type: 2, diamondCount: 1 },
            user: { displayId: `viewer${gift}`, nickname: 'Viewer' },
          });
          await new Promise((next) => setTimeout(next, 8));
        }
      }, GIFTS);
      await game.waitForFunction((all) => (window as unknown as GameWindow).delays.length >= all, GIFTS);
      return game.evaluate(() => (window as unknown as GameWindow).delays);
    };

    const delays = {
      withCohost: [] as number[],
      withFailingCohost: [] as number[],
      withoutCohost: [] as number[],
    };
    for (let round = 0; round < ROUNDS; round++) {
      await signIn(null);
      delays.withoutCohost.push(...(await sendGifts()));
      await connect();
      while (!(await isConnected())) await page.waitForTimeout(50);
      delays.withCohost.push(...(await sendGifts()));
      await signIn(null);
      for (const on of ['/host connect', '/encore connect']) addFault({ on, cut: 'request', times: 1_000 });
      await connect();
      delays.withFailingCohost.push(...(await sendGifts()));
      clearFaults();
    }
    await browser.close();
    return delays;
  } finally {
    await launcherWithServices.close();
  }
}
