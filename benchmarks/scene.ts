import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import type { GiftEvent } from '../src/shared/records/live.ts';
import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';

/** A scene as a browser source shows it: so many widgets on one page, and one thread for them all. */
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

interface Surface extends Window {
  heard: Record<string, (event: unknown) => void>;
}

const stubBridge = (): void => {
  const heard: Record<string, unknown> = {};
  const gameAPI = new Proxy(
    {},
    {
      get: (_, name: string) =>
        name.startsWith('on') ? (listener: unknown) => void (heard[name] = listener) : () => {},
    },
  );
  Object.assign(window, { heard, gameAPI });
};

/** Ten steps a second of each viewer's streak. Every widget gets its copy in a task of its own, as from the launcher. */
const playStreaks = ([first, viewers, seconds]: readonly [GiftEvent, number, number]): Promise<void> =>
  new Promise((done) => {
    let step = 0;
    const timer = setInterval(() => {
      step++;
      for (let who = 0; who < viewers; who++) {
        const event = { ...first, sender: `viewer${who}`, count: step, msgId: `${who}-${step}` };
        for (let i = 0; i < window.frames.length; i++) {
          setTimeout(() => (window.frames[i] as unknown as Surface).heard.onTiktokGift?.(event));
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
  /** µs of the thread's own time: other programs don't count */
  tdur?: number;
  args: { name?: string };
}

/** The longest task of the page's thread, ms. */
const longestTask = async (page: Page, frames: readonly string[]): Promise<number> => {
  await page.goto(`${ORIGIN}/`);
  await page.setContent(
    frames.map((src) => `<iframe width="480" height="240" src="${ORIGIN}/${src}"></iframe>`).join(''),
  );
  await page.waitForLoadState('load');
  // What loading leaves to do is no part of it.
  await page.waitForTimeout(2000);
  const browser = await openBrowser();
  await browser.startTracing(page, { categories: ['toplevel', 'disabled-by-default-devtools.timeline'] });
  await page.evaluate(playStreaks, [gift({ giftType: 1 }), VIEWERS, SECONDS] as const);
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as {
    traceEvents: TraceEvent[];
  };
  const main = new Set(
    traceEvents
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(({ pid, tid }) => `${pid} ${tid}`),
  );
  const tasks = traceEvents.filter(
    ({ name, pid, tid }) => name.endsWith('RunTask') && main.has(`${pid} ${tid}`),
  );
  if (tasks.length === 0) throw new Error('The trace holds no task');
  return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur), 0) / 1000;
};

const browser = await openBrowser();
try {
  const context = await browser.newContext({ viewport: { width: 1920, height: 1080 } });
  await context.addInitScript(stubBridge);
  await context.route(`${ORIGIN}/**`, (route) => {
    const { pathname } = new URL(route.request().url());
    if (pathname === '/' || pathname === '/bare') {
      const body =
        '<script>heard.onTiktokGift = ({ count }) => { document.body.textContent = count; }</script>';
      return route.fulfill({ contentType: 'text/html', body: pathname === '/' ? '' : body });
    }
    const file = pathname.includes('.') ? pathname : `${pathname}.html`;
    return route.fulfill({ path: resolve(`out/renderer/overlays${file}`) }).catch(() => route.abort());
  });
  const page = await context.newPage();
  const bare = await longestTask(
    page,
    WIDGETS.map(() => 'bare'),
  );
  const scene = await longestTask(page, WIDGETS);
  console.log(
    `scene: ${WIDGETS.length} widgets, ${VIEWERS} viewers with 10 gifts a second each: the longest task takes ${scene.toFixed(1)} ms; writing the count alone ${bare.toFixed(1)} ms`,
  );
  if (!(scene < 50)) process.exitCode = 1;
} finally {
  await browser.close();
}
