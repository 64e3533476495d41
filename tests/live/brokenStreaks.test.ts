import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import type * as Kit from '../../src/overlays/kit/kit.ts';
import { createStreakCloser } from '../../src/main/live/streakCloser.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { badNight } from '../overlays/gifts.ts';
import { openOverlays } from '../overlays/openOverlays.ts';
import { startJourney, type Journey } from '../startJourney.ts';

declare const WKFX: typeof Kit;

let journey: Journey | undefined;
afterEach(async () => {
  await journey?.close();
  journey = undefined;
});

const night = badNight(1000);

type Driven = typeof globalThis & {
  happen(event: string, record: unknown): void;
  /** Lets the launcher's time run on, wait by wait. */
  pass(ms: number): Promise<void>;
};

/** From now on time stands still in the launcher's main process. */
const stopTime = ({ launcher }: Journey) =>
  launcher.app.evaluate(() => {
    const [wait, now] = [globalThis.setTimeout, Date.now];
    const waits = new Map<object, { at: number; run: () => void }>();
    let time = now();
    Date.now = () => time;
    globalThis.setTimeout = ((run: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) => {
      // Anything shorter belongs to the network.
      if (ms < 1000) return wait(run, ms, ...args);
      const timer = wait(() => {}, 2 ** 31 - 1);
      waits.set(timer, { at: time + ms, run: () => run(...args) });
      return timer;
    }) as typeof setTimeout;
    const stop = globalThis.clearTimeout;
    globalThis.clearTimeout = ((timer: object) => {
      waits.delete(timer);
      stop(timer as never);
    }) as typeof clearTimeout;
    Object.assign(globalThis, {
      async pass(ms: number) {
        const until = time + ms;
        for (;;) {
          const due = [...waits].filter(([, { at }]) => at <= until).toSorted((a, b) => a[1].at - b[1].at)[0];
          if (!due) break;
          waits.delete(due[0]);
          time = Math.max(time, due[1].at);
          due[1].run();
        }
        time = until;
      },
    });
  });

test('after a night of 1000 broken streaks the account has every gift once', async () => {
  journey = await startJourney({
    isPackaged: false,
    env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
  });
  const { app } = journey.launcher;
  await stopTime(journey);
  await journey.page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await journey.services.control.until('POST /api/live/heartbeat', { live: true });
  const records = night.events.map(({ at, gift }) => ({
    at,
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
    const { happen, pass } = globalThis as Driven;
    let time = 0;
    for (const [index, { at, record }] of events.entries()) {
      await pass(at - time);
      time = at;
      happen('gift', record);
      if (index % 200 === 0) await new Promise((next) => setTimeout(next, 5));
    }
  }, records);
  const { control } = journey.services;
  const ingested = async () => {
    await app.evaluate(() => (globalThis as Driven).pass(5_000));
    return control
      .entries('POST /api/gifts/ingest')
      .flatMap(({ body }) => (body as { events: { count: number }[] }).events)
      .reduce((sum, { count }) => sum + count, 0);
  };
  await expect.poll(ingested).toBe(night.gifts);
  for (let more = 0; more < 5; more++) expect(await ingested()).toBe(night.gifts);
});

test('after the same night a widget shows every gift once', async () => {
  const clock = createTestClock();
  const told: GiftEvent[] = [];
  const { addGift: hear } = createStreakCloser((gift) => told.push(gift), clock);
  for (const { at, gift } of night.events) clock.after(at, () => hear(gift));
  clock.advance(3_600_000);

  const overlays = await openOverlays('text_label');
  try {
    const { page } = await overlays.open('text_label');
    const counted = await page.evaluate((gifts) => {
      const { delta } = WKFX.combo();
      let sum = 0;
      WKFX.on('gift', (gift) => (sum += delta(gift)));
      const { heard } = window as unknown as { heard: { onTiktokGift(gift: GiftEvent): void } };
      for (const gift of gifts) heard.onTiktokGift(gift);
      return sum;
    }, told);
    expect(counted).toBe(night.gifts);
  } finally {
    await overlays.close();
  }
});
