import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import type * as Kit from '../../src/overlays/kit/kit.ts';
import { createGiftStreakCloser } from '../../src/main/live/giftStreakCloser.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { createStreaksWithMissingEvents } from '../overlays/gifts.ts';
import { openWidgetBrowser } from '../overlays/openWidgetBrowser.ts';
import { startLauncherWithServices, type LauncherWithServices } from '../startLauncherWithServices.ts';

declare const WKFX: typeof Kit;

let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

const brokenStream = createStreaksWithMissingEvents(1000);

type TestGlobals = typeof globalThis & {
  emitRoomEvent(event: string, record: unknown): void;
  /** Advances the launcher's time and runs each timer when it is due. */
  advanceTime(ms: number): Promise<void>;
};

/** Stops the time in the launcher's main process. It then advances only with `advanceTime`. */
const stopTime = ({ launcher }: LauncherWithServices) =>
  launcher.app.evaluate(() => {
    const [nativeSetTimeout, nativeNow] = [globalThis.setTimeout, Date.now];
    const pendingTimers = new Map<object, { at: number; run: () => void }>();
    let time = nativeNow();
    Date.now = () => time;
    globalThis.setTimeout = ((run: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) => {
      // Don't stop short timers: the network code needs them.
      if (ms < 1000) return nativeSetTimeout(run, ms, ...args);
      const timer = nativeSetTimeout(() => {}, 2 ** 31 - 1);
      pendingTimers.set(timer, { at: time + ms, run: () => run(...args) });
      return timer;
    }) as typeof setTimeout;
    const nativeClearTimeout = globalThis.clearTimeout;
    globalThis.clearTimeout = ((timer: object) => {
      pendingTimers.delete(timer);
      nativeClearTimeout(timer as never);
    }) as typeof clearTimeout;
    Object.assign(globalThis, {
      async advanceTime(ms: number) {
        const deadline = time + ms;
        for (;;) {
          const nextTimer = [...pendingTimers]
            .filter(([, { at }]) => at <= deadline)
            .toSorted((a, b) => a[1].at - b[1].at)[0];
          if (!nextTimer) break;
          pendingTimers.delete(nextTimer[0]);
          time = Math.max(time, nextTimer[1].at);
          nextTimer[1].run();
        }
        time = deadline;
      },
    });
  });

test('after 1000 incomplete streaks, each gift is in the account once', async () => {
  launcherWithServices = await startLauncherWithServices({
    isPackaged: false,
    env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
  });
  const { app } = launcherWithServices.launcher;
  await stopTime(launcherWithServices);
  await launcherWithServices.page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await launcherWithServices.services.testControls.waitForRequest('POST /api/live/heartbeat', { live: true });
  const records = brokenStream.events.map(({ timeMs, gift }) => ({
    at: timeMs,
    record: {
      common: { msgId: gift.msgId },
      giftId: String(gift.giftId),
      groupId: gift.groupId,
      repeatCount: gift.count,
      repeatEnd: gift.repeatEnd ? 1 : 0,
      gift: { name: gift.rawName, type: 1, diamondCount: 1 },
      user: { displayId: gift.sender },
    },
  }));
  await app.evaluate(async (_electron, events) => {
    const { emitRoomEvent, advanceTime } = globalThis as TestGlobals;
    let time = 0;
    for (const [index, { at, record }] of events.entries()) {
      await advanceTime(at - time);
      time = at;
      emitRoomEvent('gift', record);
      if (index % 200 === 0) await new Promise((finish) => setTimeout(finish, 5));
    }
  }, records);
  const { testControls } = launcherWithServices.services;
  const countReportedGifts = async () => {
    await app.evaluate(() => (globalThis as TestGlobals).advanceTime(5_000));
    return testControls
      .listRequests('POST /api/gifts/ingest')
      .flatMap(({ body }) => (body as { events: { count: number }[] }).events)
      .reduce((sum, { count }) => sum + count, 0);
  };
  await expect.poll(countReportedGifts).toBe(brokenStream.giftCount);
  for (let repetition = 0; repetition < 5; repetition++)
    expect(await countReportedGifts()).toBe(brokenStream.giftCount);
});

test('after the same 1000 streaks, a widget has counted each gift once', async () => {
  const clock = createTestClock();
  const closedGifts: GiftEvent[] = [];
  const { addGift } = createGiftStreakCloser((gift) => closedGifts.push(gift), clock);
  for (const { timeMs, gift } of brokenStream.events) clock.after(timeMs, () => addGift(gift));
  clock.advance(3_600_000);

  const widgetBrowser = await openWidgetBrowser('text_label');
  try {
    const { page } = await widgetBrowser.open('text_label');
    const widgetCount = await page.evaluate((gifts) => {
      const { delta } = WKFX.combo();
      let sum = 0;
      WKFX.on('gift', (gift) => (sum += delta(gift)));
      const { listeners } = window as unknown as { listeners: { onTiktokGift(gift: GiftEvent): void } };
      for (const gift of gifts) listeners.onTiktokGift(gift);
      return sum;
    }, closedGifts);
    expect(widgetCount).toBe(brokenStream.giftCount);
  } finally {
    await widgetBrowser.close();
  }
});
