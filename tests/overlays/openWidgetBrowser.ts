import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { disableDrawing } from '../../local/desktop/worlds/disableDrawing.ts';
import { disableAudio } from '../../local/desktop/worlds/disableAudio.ts';
import youngNames from '../../scripts/build/newFeatures.json' with { type: 'json' };
import type { WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GameApi } from '../../src/shared/pageBridge.ts';
import { closeContext, closeContexts, openBrowser, type ReusablePage, getReusablePage } from '../browser.ts';

type ListenerName = Extract<keyof GameApi, `on${string}`>;
type EventPayload<M extends ListenerName> = Parameters<Parameters<GameApi[M]>[0]>[0];

export interface WidgetOptions {
  /** The widget's settings, and `lang` or `frame` */
  query?: Record<string, string | number>;
  loadFrom?: 'disk' | 'web' | 'game';
  width?: number;
  height?: number;
  /** Without one, the page is as in Studio's canvas */
  hasBridge?: boolean;
  /** Screen pixels to one of the page's */
  pixelRatio?: number;
  hasReducedMotion?: boolean;
  /** For those who photograph it, or read what is on its canvas */
  isRendered?: boolean;
  /** No picture and no sound can be had */
  hasNoMedia?: boolean;
}

export interface WidgetPage {
  page: Page;
  /** Sends an event through the bridge, as the launcher does: `say('onTiktokGift', gift())` */
  sendEvent<M extends ListenerName>(method: M, payload: EventPayload<M>): Promise<void>;
  /** What the widget asked the game to run */
  getFireRequests(): Promise<WidgetFireRequest[]>;
  /** What it sent through the bridge, all of it or from this message on, once its clock has run on for so many ms */
  getSentMessages(start?: number, ms?: number): Promise<[method: keyof GameApi, ...payload: unknown[]][]>;
  /** Lets the page's clock run on: it stands still by itself. Style animations keep to the real time */
  advanceTime(ms: number): Promise<void>;
  /** Lets it run on, and answers the display frames it asked for meanwhile, and the looping styles that run at the end */
  measureCost(ms: number): Promise<{ frames: number; loops: number }>;
  /** Sends the page on to other settings, as if it had just been opened */
  reopen(query: Record<string, string | number>): Promise<void>;
  /** As her browser would: what the page has stored is still there, and the time goes on */
  reload(): Promise<void>;
  /** Before its test ends, where that opens many */
  close(): Promise<void>;
  /** Drags the frame, and waits until the page has heard of it */
  resize(width: number, height: number): Promise<void>;
  /** Whatever went wrong in the page; missing pictures and sounds don't count */
  errors: string[];
}

export interface WidgetBrowser {
  open(kind: string, options?: WidgetOptions): Promise<WidgetPage>;
  close(): Promise<void>;
}

/** One listener a method, as the real bridge; and a chance that draws the same every time. */
const installStubs = (hasBridge: boolean): void => {
  let seed = 1;
  Math.random = () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647;
  };
  const requestFrame = window.requestAnimationFrame.bind(window);
  const cost = { frames: 0 };
  window.requestAnimationFrame = (callback) => {
    cost.frames++;
    return requestFrame(callback);
  };
  Object.assign(window, { cost });
  if (!hasBridge) return;
  const heard: Record<string, unknown> = {};
  const sent: unknown[] = [];
  const api = new Proxy(
    {},
    {
      get: (_, name: string) =>
        name.startsWith('on')
          ? (listener: unknown) => void (heard[name] = listener)
          : (...payload: unknown[]) => void sent.push([name, ...payload]),
    },
  );
  Object.assign(window, { gameAPI: api, heard, sent });
};

const readCost = (): { frames: number; loops: number } => ({
  ...(window as unknown as { cost: { frames: number } }).cost,
  loops: document
    .getAnimations()
    .filter(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime === Infinity,
    ).length,
});

/** Takes away what the oldest browser of the overlay pages doesn't have: `Array.toSorted`, `URL.canParse`. */
const removeNewFeatures = (names: readonly string[]): void => {
  const globals = globalThis as unknown as Record<string, Record<string, unknown> | undefined>;
  for (const name of names) {
    const [globalName = '', member] = name.split('.');
    if (member === undefined) {
      delete globals[globalName];
      continue;
    }
    delete globals[globalName]?.[member];
    delete (globals[globalName]?.prototype as Record<string, unknown> | undefined)?.[member];
  }
};

interface PlaywrightClock {
  controller: {
    _log: unknown[];
    log(type: 'install' | 'pauseAt', at: number, time: number): void;
    pauseAt(time: number): Promise<number>;
    runFor(ms: number): Promise<void>;
  };
  builtins: { Date: typeof Date };
}
type GlobalWithClock = typeof globalThis & { __pwClock: PlaywrightClock };

/** Left alone, the clock would go on from page to page. It does so only in one that is loaded again, whose name is the time. */
const restartClock = (): void => {
  const { controller, builtins } = (globalThis as GlobalWithClock).__pwClock;
  controller._log = [];
  controller.log('install', builtins.Date.now(), Number(window.name));
  if (window.name) controller.log('pauseAt', builtins.Date.now(), Number(window.name));
};

/** Told through Playwright, the clock leaves a script for each step in every page to come. */
const pauseAt = (page: Page, time: number) =>
  page.evaluate((targetTime) => (globalThis as GlobalWithClock).__pwClock.controller.pauseAt(targetTime), time);
const runFor = (page: Page, ms: number) =>
  page.evaluate((duration) => (globalThis as GlobalWithClock).__pwClock.controller.runFor(duration), ms);

interface ReusableWidgetPage extends ReusablePage {
  errors: string[];
}

/** Opens the named widgets, as they are built, in a real browser, over a stub of the launcher's bridge. */
export const openWidgetBrowser = async (...kinds: string[]): Promise<WidgetBrowser> => {
  const folder = resolve('out/renderer/overlays');
  const missingKinds = kinds.filter((kind) => !existsSync(join(folder, `${kind}.html`)));
  if (missingKinds.length > 0) throw new Error(`No such widget: ${missingKinds.join(', ')}`);
  const browser = await openBrowser();

  return {
    async open(
      kind,
      {
        query = {},
        from: loadFrom = 'web',
        width = 640,
        height = 480,
        bridge: hasBridge = true,
        ratio: pixelRatio = 1,
        isStill: hasReducedMotion = false,
        isSeen: isRendered = false,
        isBare: hasNoMedia = false,
      } = {},
    ) {
      const origin = loadFrom === 'disk' ? 'file://' : `http://${hasNoMedia ? 'bare' : 'overlays'}.test`;
      const createPage = async (): Promise<ReusableWidgetPage> => {
        const context = await browser.newContext({ deviceScaleFactor: pixelRatio });
        const page = await context.newPage();
        await page.clock.install({ time: 0 });
        await page.addInitScript(restartClock);
        await page.addInitScript(removeNewFeatures, youngNames.script);
        await page.addInitScript(installStubs, hasBridge);
        if (!isRendered) {
          await page.addInitScript(disableDrawing);
          await page.addInitScript(disableAudio);
          page.screenshot = () => Promise.reject(new Error('Nothing to see: open the widget with `isSeen`'));
        }
        const devTools = await context.newCDPSession(page);
        const newPage: ReusableWidgetPage = {
          page,
          errors: [],
          async clear() {
            await page.unrouteAll({ behavior: 'ignoreErrors' });
            await page.goto('about:blank');
            // A page saves as it goes.
            await devTools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
          },
        };
        page.on('pageerror', (error) => newPage.errors.push(String(error)));
        page.on('console', (message) => {
          if (message.type() === 'error' && !message.text().includes('Failed to load resource'))
            newPage.errors.push(message.text());
        });
        return newPage;
      };
      const reusablePage = await getReusablePage(`widget ${loadFrom} ${hasBridge} ${pixelRatio} ${hasNoMedia} ${isRendered}`, createPage);
      const { page } = reusablePage;
      const errors: string[] = (reusablePage.errors = []);
      await page.setViewportSize({ width, height });
      await page.emulateMedia({ reducedMotion: hasReducedMotion ? 'reduce' : 'no-preference', forcedColors: null });
      const baseUrl = { disk: pathToFileURL(folder).href, web: origin, game: `${origin}/k/T` }[loadFrom];
      const reopen: WidgetPage['reopen'] = async (newQuery) => {
        const settings = Object.entries(newQuery).map(([key, value]) => [key, String(value)]);
        await page.evaluate(() => (window.name = ''));
        await page.goto(`${baseUrl}/${kind}.html?${new URLSearchParams(settings)}`);
        await page.evaluate(() => document.fonts.ready);
        await pauseAt(page, 60_000);
      };
      await reopen(query);

      const getSentMessages: WidgetPage['getSentMessages'] = (start = 0, ms = 0) =>
        page.evaluate(
          async ([firstIndex, duration]) => {
            if (duration) await (globalThis as GlobalWithClock).__pwClock.controller.runFor(duration);
            const { sent: messages } = window as unknown as { sent?: Awaited<ReturnType<WidgetPage['getSentMessages']>> };
            return messages?.slice(firstIndex) ?? [];
          },
          [start, ms] as const,
        );

      return {
        page,
        errors,
        getSentMessages,
        reopen,
        sendEvent: (method, payload) =>
          page.evaluate(
            ([name, event]) => {
              (window as unknown as { heard: Record<string, (event: unknown) => void> }).heard[name]?.(event);
            },
            [method as string, payload as unknown] as const,
          ),
        async getFireRequests() {
          // A key that names no event only says that the widget is there.
          const requests = (await getSentMessages()).flatMap(([method, request]) =>
            method === 'wheelFire' && !(request as WidgetFireRequest).key?.endsWith(':')
              ? [{ ...(request as WidgetFireRequest), ask: undefined }]
              : [],
          );
          // Without an answer, a widget asks again. No two requests have the same `ask`.
          return requests.filter(({ key }, i) => !key || requests.findIndex((otherRequest) => otherRequest.key === key) === i);
        },
        advanceTime: (ms) => runFor(page, ms),
        async reload() {
          await page.evaluate(() => (window.name = String(Date.now())));
          await page.reload();
        },
        close: () => closeContext(page.context()),
        async resize(width, height) {
          const resized = page.evaluate(
            () =>
              new Promise<void>((finish) => window.addEventListener('resize', () => finish(), { once: true })),
          );
          await page.setViewportSize({ width, height });
          await resized;
        },
        async measureCost(ms) {
          const costBefore = await page.evaluate(readCost);
          await runFor(page, ms);
          const { frames, loops } = await page.evaluate(readCost);
          return { frames: frames - costBefore.frames, loops };
        },
      };
    },
    close: () => closeContexts(),
  };
};
