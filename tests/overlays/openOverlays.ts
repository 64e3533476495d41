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

type Subscription = Extract<keyof GameApi, `on${string}`>;
type Heard<M extends Subscription> = Parameters<Parameters<GameApi[M]>[0]>[0];

export interface WidgetOptions {
  /** The widget's settings, and `lang` or `frame` */
  query?: Record<string, string | number>;
  from?: 'disk' | 'web' | 'game';
  width?: number;
  height?: number;
  /** Without one, the page is as in Studio's canvas */
  bridge?: boolean;
  /** Screen pixels to one of the page's */
  ratio?: number;
  isStill?: boolean;
  /** For those who photograph it, or read what is on its canvas */
  isSeen?: boolean;
  /** No picture and no sound can be had */
  isBare?: boolean;
}

export interface WidgetPage {
  page: Page;
  /** Sends an event through the bridge, as the launcher does: `say('onTiktokGift', gift())` */
  say<M extends Subscription>(method: M, payload: Heard<M>): Promise<void>;
  /** What the widget asked the game to run */
  fires(): Promise<WidgetFireRequest[]>;
  /** What it sent through the bridge, all of it or from this message on, once its clock has run on for so many ms */
  sent(from?: number, ms?: number): Promise<[method: keyof GameApi, ...payload: unknown[]][]>;
  /** Lets the page's clock run on: it stands still by itself. Style animations keep to the real time */
  pass(ms: number): Promise<void>;
  /** Lets it run on, and answers the display frames it asked for meanwhile, and the looping styles that run at the end */
  costOf(ms: number): Promise<{ frames: number; loops: number }>;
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

export interface Overlays {
  open(kind: string, options?: WidgetOptions): Promise<WidgetPage>;
  close(): Promise<void>;
}

/** One listener a method, as the real bridge; and a chance that draws the same every time. */
const stubSurface = (withBridge: boolean): void => {
  let seed = 1;
  Math.random = () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647;
  };
  const ask = window.requestAnimationFrame.bind(window);
  const cost = { frames: 0 };
  window.requestAnimationFrame = (step) => {
    cost.frames++;
    return ask(step);
  };
  Object.assign(window, { cost });
  if (!withBridge) return;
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

const costSoFar = (): { frames: number; loops: number } => ({
  ...(window as unknown as { cost: { frames: number } }).cost,
  loops: document
    .getAnimations()
    .filter(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime === Infinity,
    ).length,
});

/** Takes away what the oldest browser of the overlay pages doesn't have: `Array.toSorted`, `URL.canParse`. */
const forgetYoung = (names: readonly string[]): void => {
  const world = globalThis as unknown as Record<string, Record<string, unknown> | undefined>;
  for (const name of names) {
    const [owner = '', member] = name.split('.');
    if (member === undefined) {
      delete world[owner];
      continue;
    }
    delete world[owner]?.[member];
    delete (world[owner]?.prototype as Record<string, unknown> | undefined)?.[member];
  }
};

interface Clock {
  controller: {
    _log: unknown[];
    log(type: 'install' | 'pauseAt', at: number, time: number): void;
    pauseAt(time: number): Promise<number>;
    runFor(ms: number): Promise<void>;
  };
  builtins: { Date: typeof Date };
}
type Clocked = typeof globalThis & { __pwClock: Clock };

/** Left alone, the clock would go on from page to page. It does so only in one that is loaded again, whose name is the time. */
const setClock = (): void => {
  const { controller, builtins } = (globalThis as Clocked).__pwClock;
  controller._log = [];
  controller.log('install', builtins.Date.now(), Number(window.name));
  if (window.name) controller.log('pauseAt', builtins.Date.now(), Number(window.name));
};

/** Told through Playwright, the clock leaves a script for each step in every page to come. */
const pauseAt = (page: Page, time: number) =>
  page.evaluate((at) => (globalThis as Clocked).__pwClock.controller.pauseAt(at), time);
const runFor = (page: Page, ms: number) =>
  page.evaluate((step) => (globalThis as Clocked).__pwClock.controller.runFor(step), ms);

interface SharedWidget extends ReusablePage {
  errors: string[];
}

/** Opens the named widgets, as they are built, in a real browser, over a stub of the launcher's bridge. */
export const openOverlays = async (...kinds: string[]): Promise<Overlays> => {
  const folder = resolve('out/renderer/overlays');
  const missing = kinds.filter((kind) => !existsSync(join(folder, `${kind}.html`)));
  if (missing.length > 0) throw new Error(`No such widget: ${missing.join(', ')}`);
  const browser = await openBrowser();

  return {
    async open(
      kind,
      {
        query = {},
        from = 'web',
        width = 640,
        height = 480,
        bridge = true,
        ratio = 1,
        isStill = false,
        isSeen = false,
        isBare = false,
      } = {},
    ) {
      const origin = from === 'disk' ? 'file://' : `http://${isBare ? 'bare' : 'overlays'}.test`;
      const make = async (): Promise<SharedWidget> => {
        const context = await browser.newContext({ deviceScaleFactor: ratio });
        const page = await context.newPage();
        await page.clock.install({ time: 0 });
        await page.addInitScript(setClock);
        await page.addInitScript(forgetYoung, youngNames.script);
        await page.addInitScript(stubSurface, bridge);
        if (!isSeen) {
          await page.addInitScript(disableDrawing);
          await page.addInitScript(disableAudio);
          page.screenshot = () => Promise.reject(new Error('Nothing to see: open the widget with `isSeen`'));
        }
        const line = await context.newCDPSession(page);
        const made: SharedWidget = {
          page,
          errors: [],
          async clear() {
            await page.unrouteAll({ behavior: 'ignoreErrors' });
            await page.goto('about:blank');
            // A page saves as it goes.
            await line.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
          },
        };
        page.on('pageerror', (error) => made.errors.push(String(error)));
        page.on('console', (line) => {
          if (line.type() === 'error' && !line.text().includes('Failed to load resource'))
            made.errors.push(line.text());
        });
        return made;
      };
      const widget = await getReusablePage(`widget ${from} ${bridge} ${ratio} ${isBare} ${isSeen}`, make);
      const { page } = widget;
      const errors: string[] = (widget.errors = []);
      await page.setViewportSize({ width, height });
      await page.emulateMedia({ reducedMotion: isStill ? 'reduce' : 'no-preference', forcedColors: null });
      const base = { disk: pathToFileURL(folder).href, web: origin, game: `${origin}/k/T` }[from];
      const reopen: WidgetPage['reopen'] = async (wanted) => {
        const settings = Object.entries(wanted).map(([key, value]) => [key, String(value)]);
        await page.evaluate(() => (window.name = ''));
        await page.goto(`${base}/${kind}.html?${new URLSearchParams(settings)}`);
        await page.evaluate(() => document.fonts.ready);
        await pauseAt(page, 60_000);
      };
      await reopen(query);

      const sent: WidgetPage['sent'] = (from = 0, ms = 0) =>
        page.evaluate(
          async ([first, step]) => {
            if (step) await (globalThis as Clocked).__pwClock.controller.runFor(step);
            const { sent: all } = window as unknown as { sent?: Awaited<ReturnType<WidgetPage['sent']>> };
            return all?.slice(first) ?? [];
          },
          [from, ms] as const,
        );

      return {
        page,
        errors,
        sent,
        reopen,
        say: (method, payload) =>
          page.evaluate(
            ([name, event]) => {
              (window as unknown as { heard: Record<string, (event: unknown) => void> }).heard[name]?.(event);
            },
            [method as string, payload as unknown] as const,
          ),
        async fires() {
          // A key that names no event only says that the widget is there.
          const asked = (await sent()).flatMap(([method, request]) =>
            method === 'wheelFire' && !(request as WidgetFireRequest).key?.endsWith(':')
              ? [{ ...(request as WidgetFireRequest), ask: undefined }]
              : [],
          );
          // Without an answer, a widget asks again. No two requests have the same `ask`.
          return asked.filter(({ key }, i) => !key || asked.findIndex((other) => other.key === key) === i);
        },
        pass: (ms) => runFor(page, ms),
        async reload() {
          await page.evaluate(() => (window.name = String(Date.now())));
          await page.reload();
        },
        close: () => closeContext(page.context()),
        async resize(width, height) {
          const resized = page.evaluate(
            () =>
              new Promise<void>((heard) => window.addEventListener('resize', () => heard(), { once: true })),
          );
          await page.setViewportSize({ width, height });
          await resized;
        },
        async costOf(ms) {
          const before = await page.evaluate(costSoFar);
          await runFor(page, ms);
          const { frames, loops } = await page.evaluate(costSoFar);
          return { frames: frames - before.frames, loops };
        },
      };
    },
    close: () => closeContexts(),
  };
};
