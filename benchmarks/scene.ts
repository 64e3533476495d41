// Measures how long the page of a web source is blocked when many gifts arrive. The page shows twelve
// widgets. The baseline is twelve iframes that only show a number.
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import type { GiftEvent } from '../src/shared/records/live.ts';
import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { reportResult } from './measure/reportResult.ts';

/** The widgets of the scene. They are all on one page, so they share one thread. */
const WIDGETS = [
  'goal?source=diamonds&goal=20000',
  'sub_timer',
  'like_meter',
  'combo_meter',
  'hype_meter?goal=20000',
  'gift_leaderboard',
  'event_feed',
  'gift_alert',
  'best_gift',
  'top_streak',
  'last_event',
  'wheel',
];
const VIEWERS = 20;
const SECONDS = 4;
const ORIGIN = 'http://scene.test';

interface WidgetWindow extends Window {
  listeners: Record<string, (event: unknown) => void>;
}

const addBridgeStub = (): void => {
  const listeners: Record<string, unknown> = {};
  const gameAPI = new Proxy(
    {},
    {
      get: (_, name: string) =>
        name.startsWith('on') ? (listener: unknown) => void (listeners[name] = listener) : () => {},
    },
  );
  Object.assign(window, { listeners, gameAPI });
};

/**
 * Sends ten gifts a second for each viewer, as the steps of a streak. Each widget gets them in a separate
 * task, as in a real scene.
 */
const sendStreaks = ([first, viewers, seconds]: readonly [GiftEvent, number, number]): Promise<void> =>
  new Promise((done) => {
    let step = 0;
    const timer = setInterval(() => {
      step++;
      for (let viewer = 0; viewer < viewers; viewer++) {
        const event = { ...first, sender: `viewer${viewer}`, count: step, msgId: `${viewer}-${step}` };
        for (let i = 0; i < window.frames.length; i++) {
          setTimeout(() => (window.frames[i] as unknown as WidgetWindow).listeners.onTiktokGift?.(event));
        }
      }
      if (step < seconds * 10) return;
      clearInterval(timer);
      done();
    }, 100);
  });

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Processor time of the task, in µs. Other programs don't count. */
  tdur?: number;
  args: { name?: string };
}

/** The longest task of the page's main thread, in ms. */
const measureLongestTask = async (page: Page, frames: readonly string[]): Promise<number> => {
  await page.goto(`${ORIGIN}/`);
  await page.setContent(
    frames.map((src) => `<iframe width="480" height="240" src="${ORIGIN}/${src}"></iframe>`).join(''),
  );
  await page.waitForLoadState('load');
  // Wait until everything is loaded: loading isn't measured.
  await page.waitForTimeout(2000);
  const browser = await openBrowser();
  await browser.startTracing(page, { categories: ['toplevel', 'disabled-by-default-devtools.timeline'] });
  await page.evaluate(sendStreaks, [gift({ giftType: 1 }), VIEWERS, SECONDS] as const);
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as {
    traceEvents: TraceEvent[];
  };
  const mainThreads = new Set(
    traceEvents
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(({ pid, tid }) => `${pid} ${tid}`),
  );
  const tasks = traceEvents.filter(
    ({ name, pid, tid }) => name.endsWith('RunTask') && mainThreads.has(`${pid} ${tid}`),
  );
  if (tasks.length === 0) throw new Error('The trace holds no task');
  return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur), 0) / 1000;
};

const browser = await openBrowser();
try {
  const context = await browser.newContext({ viewport: { width: 1920, height: 1080 } });
  await context.addInitScript(addBridgeStub);
  await context.route(`${ORIGIN}/**`, (route) => {
    const { pathname } = new URL(route.request().url());
    if (pathname === '/' || pathname === '/bare') {
      const body =
        '<script>listeners.onTiktokGift = ({ count }) => { document.body.textContent = count; }</script>';
      return route.fulfill({ contentType: 'text/html', body: pathname === '/' ? '' : body });
    }
    const file = pathname.includes('.') ? pathname : `${pathname}.html`;
    return route.fulfill({ path: resolve(`out/renderer/overlays${file}`) }).catch(() => route.abort());
  });
  const page = await context.newPage();
  const baselineMs = await measureLongestTask(
    page,
    WIDGETS.map(() => 'bare'),
  );
  const sceneMs = await measureLongestTask(page, WIDGETS);
  reportResult(
    `scene: with ${WIDGETS.length} widgets and ${VIEWERS} viewers who each send 10 gifts a second, the longest task takes`,
    { value: sceneMs, limit: 50, baseline: { 'only showing a number': baselineMs } },
  );
} finally {
  await browser.close();
}
