import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { disableDrawing } from '../../local/desktop/pageScripts/disableDrawing.ts';
import { disableAudio } from '../../local/desktop/pageScripts/disableAudio.ts';
import newFeatures from '../../scripts/build/newFeatures.json' with { type: 'json' };
import type { WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { WidgetApi } from '../../src/overlays/link/gameApi.ts';
import {
  releaseBrowserContext,
  releaseBrowserContexts,
  openBrowser,
  type ReusablePage,
  getReusablePage,
} from '../browser.ts';

type ListenerName = Extract<keyof WidgetApi, `on${string}`>;
type EventPayload<M extends ListenerName> = Parameters<Parameters<WidgetApi[M]>[0]>[0];

export interface WidgetPageOptions {
  /**
   * The parameters of the page's URL: the widget's settings, `lang`, and `frame: 1` for a preview on Studio's
   * canvas.
   */
  query?: Record<string, string | number>;
  /**
   * `disk`: the page is a file. `web`: it is on a web host. `game`: it has the URL path of pages inside a
   * game.
   */
  loadFrom?: 'disk' | 'web' | 'game';
  width?: number;
  height?: number;
  /** Whether the page has `gameAPI`, its connection to the launcher. The default is true. */
  hasGameApi?: boolean;
  /** How many screen pixels a CSS pixel has in each direction. */
  pixelRatio?: number;
  /** Whether the page is told that the user prefers reduced motion. */
  hasReducedMotion?: boolean;
  /**
   * Whether the page is drawn and its sounds play. Only needed for screenshots, for reading canvases and for
   * sounds: it costs much processor time.
   */
  needsPictureAndSound?: boolean;
  /** Whether all pictures and sounds are missing on the server. */
  areMediaFilesMissing?: boolean;
}

export interface WidgetPage {
  page: Page;
  /** Sends an event to the widget, as the launcher does: `sendEvent('onTiktokGift', gift())`. */
  sendEvent<M extends ListenerName>(method: M, payload: EventPayload<M>): Promise<void>;
  /** Returns the requests for actions of the game that the widget has sent, each once. */
  getActionRequests(): Promise<WidgetFireRequest[]>;
  /**
   * Advances the page's clock by `advanceMs`. Then returns the messages that the widget has sent to the
   * launcher, from index `firstIndex` on.
   */
  getSentMessages(
    firstIndex?: number,
    advanceMs?: number,
  ): Promise<[method: keyof WidgetApi, ...payload: unknown[]][]>;
  /**
   * Advances the page's clock, which otherwise stands still. Animations and CSS transitions follow this clock.
   * Only their events, such as `finish`, come a little later: with the next frame that the browser draws.
   */
  advanceTime(ms: number): Promise<void>;
  /**
   * Advances the page's clock. Returns how many frames the page has requested during this time, and how many
   * endless CSS animations are running at its end.
   */
  countFramesAndAnimations(ms: number): Promise<{ frames: number; endlessAnimations: number }>;
  /** Loads the page with other settings. Its clock is reset. */
  reopen(newQuery: Record<string, string | number>): Promise<void>;
  /** Reloads the page as a browser does: what it has stored is kept, and its clock continues. */
  reload(): Promise<void>;
  /** Closes the page before the end of the test. Only needed in tests that open many pages. */
  close(): Promise<void>;
  /** Changes the size of the frame, and waits until the page has received the `resize` event. */
  resize(width: number, height: number): Promise<void>;
  /** Exceptions and messages of `console.error`. Missing files aren't included. */
  errors: string[];
}

export interface WidgetBrowser {
  open(widgetKind: string, options?: WidgetPageOptions): Promise<WidgetPage>;
  close(): Promise<void>;
}

/**
 * Runs in the page before the widget's scripts. Replaces `Math.random` by a fixed sequence, counts the
 * requested frames, and adds a `gameAPI`. Like the real one, it keeps one listener for each event.
 */
const installPageStubs = (hasGameApi: boolean): void => {
  let randomState = 1;
  Math.random = () => {
    randomState = (randomState * 16807) % 2147483647;
    return randomState / 2147483647;
  };
  const requestFrame = window.requestAnimationFrame.bind(window);
  const frameCounter = { frames: 0 };
  window.requestAnimationFrame = (callback) => {
    frameCounter.frames++;
    return requestFrame(callback);
  };
  Object.assign(window, { cost: frameCounter });
  if (!hasGameApi) return;
  const listeners: Record<string, unknown> = {};
  const sentMessages: unknown[] = [];
  const gameApi = new Proxy(
    {},
    {
      get: (_, name: string) =>
        name.startsWith('on')
          ? (listener: unknown) => void (listeners[name] = listener)
          : (...payload: unknown[]) => void sentMessages.push([name, ...payload]),
    },
  );
  Object.assign(window, { gameAPI: gameApi, listeners, sentMessages });
};

const readFrameAndAnimationCounts = (): { frames: number; endlessAnimations: number } => ({
  ...(window as unknown as { cost: { frames: number } }).cost,
  endlessAnimations: document
    .getAnimations()
    .filter(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime === Infinity,
    ).length,
});

/**
 * Removes what Chrome 103, the oldest supported browser, doesn't have, for example `Array.toSorted` and
 * `URL.canParse`.
 */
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

/** The parts of Playwright's simulated clock that are used here. It runs inside the page. */
interface PlaywrightClock {
  controller: {
    _log: unknown[];
    /** `ticks`: the time since the page was opened, in ms. */
    _now: { ticks: number };
    /** Sets `_now`. The clock calls this before each timer, and at the end of `runFor`. */
    _advanceNow(ticks: number): void;
    log(type: 'install' | 'pauseAt', at: number, time: number): void;
    pauseAt(time: number): Promise<number>;
    runFor(ms: number): Promise<void>;
  };
  builtins: { Date: typeof Date };
}
type GlobalWithClock = typeof globalThis & { __pwClock: PlaywrightClock };

/**
 * Runs before the scripts of each new page. Sets the page's clock to 0, except after `reload`: the clock then
 * continues from the time that `reload` has stored in `window.name`.
 */
const resetClock = (): void => {
  const { controller, builtins } = (globalThis as GlobalWithClock).__pwClock;
  controller._log = [];
  controller.log('install', builtins.Date.now(), Number(window.name));
  if (window.name) controller.log('pauseAt', builtins.Date.now(), Number(window.name));
};

/**
 * Runs before the scripts of each new page, whose animations stand still. Lets `runFor` advance them together
 * with the clock: once a frame, as in a browser, and at its end.
 */
const moveAnimationsWithClock = (): void => {
  const { controller } = (globalThis as GlobalWithClock).__pwClock;
  const runFor = controller.runFor.bind(controller);
  const advanceNow = controller._advanceNow.bind(controller);
  let movedAt = 0;
  const moveAnimations = (): void => {
    const elapsedMs = controller._now.ticks - movedAt;
    movedAt = controller._now.ticks;
    if (elapsedMs === 0) return;
    // First find all running animations, and only then move them: after each change, reading a `playState`
    // would calculate the page's styles again.
    const runningAnimations = document.getAnimations().filter(({ playState }) => playState === 'running');
    for (const animation of runningAnimations)
      animation.currentTime = Number(animation.currentTime) + elapsedMs;
  };
  controller.runFor = async (ms) => {
    movedAt = controller._now.ticks;
    controller._advanceNow = (ticks) => {
      advanceNow(ticks);
      if (ticks - movedAt >= 16) moveAnimations();
    };
    await runFor(ms);
    moveAnimations();
  };
};

/**
 * Control the clock inside the page directly. With Playwright's own methods, each step would add a script
 * that all later pages have to run.
 */
const pauseClockAt = (page: Page, time: number) =>
  page.evaluate(
    (targetTime) => (globalThis as GlobalWithClock).__pwClock.controller.pauseAt(targetTime),
    time,
  );
const advanceClock = (page: Page, ms: number) =>
  page.evaluate((duration) => (globalThis as GlobalWithClock).__pwClock.controller.runFor(duration), ms);

interface ReusableWidgetPage extends ReusablePage {
  errors: string[];
}

/**
 * Prepares a browser for tests of these widgets, and checks that they have been built. Each opened page has a
 * simulated launcher, and a clock that the test controls.
 */
export const openWidgetBrowser = async (...widgetKinds: string[]): Promise<WidgetBrowser> => {
  const widgetFolder = resolve('out/renderer/overlays');
  const missingKinds = widgetKinds.filter((kind) => !existsSync(join(widgetFolder, `${kind}.html`)));
  if (missingKinds.length > 0) throw new Error(`No such widget: ${missingKinds.join(', ')}`);
  const browser = await openBrowser();

  return {
    async open(
      widgetKind,
      {
        query = {},
        loadFrom = 'web',
        width = 640,
        height = 480,
        hasGameApi = true,
        pixelRatio = 1,
        hasReducedMotion = false,
        needsPictureAndSound = false,
        areMediaFilesMissing = false,
      } = {},
    ) {
      const origin =
        loadFrom === 'disk' ? 'file://' : `http://${areMediaFilesMissing ? 'bare' : 'overlays'}.test`;
      const createPage = async (): Promise<ReusableWidgetPage> => {
        const context = await browser.newContext({ deviceScaleFactor: pixelRatio });
        const page = await context.newPage();
        await page.clock.install({ time: 0 });
        await page.addInitScript(resetClock);
        await page.addInitScript(moveAnimationsWithClock);
        await page.addInitScript(removeNewFeatures, newFeatures.script);
        await page.addInitScript(installPageStubs, hasGameApi);
        if (!needsPictureAndSound) {
          await page.addInitScript(disableDrawing);
          await page.addInitScript(disableAudio);
          page.screenshot = () =>
            Promise.reject(new Error('Nothing to see: open the widget with `needsPictureAndSound`'));
        }
        const devTools = await context.newCDPSession(page);
        // Stop all animations, also on the pages that are loaded later. `moveAnimationsWithClock` advances them.
        await devTools.send('Animation.setPlaybackRate', { playbackRate: 0 });
        const newPage: ReusableWidgetPage = {
          page,
          errors: [],
          async reset() {
            await page.unrouteAll({ behavior: 'ignoreErrors' });
            await page.goto('about:blank');
            // Clear the storage after leaving the page, because the page still writes to it while it is being
            // closed.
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
      const reusablePage = await getReusablePage(
        `widget ${loadFrom} ${hasGameApi} ${pixelRatio} ${areMediaFilesMissing} ${needsPictureAndSound}`,
        createPage,
      );
      const { page } = reusablePage;
      const errors: string[] = (reusablePage.errors = []);
      await page.setViewportSize({ width, height });
      await page.emulateMedia({
        reducedMotion: hasReducedMotion ? 'reduce' : 'no-preference',
        forcedColors: null,
      });
      const widgetFolderUrl = { disk: pathToFileURL(widgetFolder).href, web: origin, game: `${origin}/k/T` }[
        loadFrom
      ];
      const reopen: WidgetPage['reopen'] = async (newQuery) => {
        const settings = Object.entries(newQuery).map(([key, value]) => [key, String(value)]);
        await page.evaluate(() => (window.name = ''));
        await page.goto(`${widgetFolderUrl}/${widgetKind}.html?${new URLSearchParams(settings)}`);
        await page.evaluate(() => document.fonts.ready);
        await pauseClockAt(page, 60_000);
      };
      await reopen(query);

      const getSentMessages: WidgetPage['getSentMessages'] = (firstIndex = 0, advanceMs = 0) =>
        page.evaluate(
          async ([firstIndex, duration]) => {
            if (duration) await (globalThis as GlobalWithClock).__pwClock.controller.runFor(duration);
            const { sentMessages } = window as unknown as {
              sentMessages?: Awaited<ReturnType<WidgetPage['getSentMessages']>>;
            };
            return sentMessages?.slice(firstIndex) ?? [];
          },
          [firstIndex, advanceMs] as const,
        );

      return {
        page,
        errors,
        getSentMessages,
        reopen,
        sendEvent: (method, payload) =>
          page.evaluate(
            ([name, event]) => {
              (window as unknown as { listeners: Record<string, (event: unknown) => void> }).listeners[
                name
              ]?.(event);
            },
            [method as string, payload as unknown] as const,
          ),
        async getActionRequests() {
          // If the key ends with ":", the widget requests no action. It only reports that its page is open.
          const requests = (await getSentMessages()).flatMap(([method, request]) =>
            method === 'wheelFire' && !(request as WidgetFireRequest).key?.endsWith(':')
              ? [{ ...(request as WidgetFireRequest), ask: undefined }]
              : [],
          );
          // Return each request only once: a widget repeats it until it gets a reply.
          return requests.filter(
            ({ key }, i) => !key || requests.findIndex((otherRequest) => otherRequest.key === key) === i,
          );
        },
        advanceTime: (ms) => advanceClock(page, ms),
        async reload() {
          await page.evaluate(() => (window.name = String(Date.now())));
          await page.reload();
        },
        close: () => releaseBrowserContext(page.context()),
        async resize(width, height) {
          const resized = page.evaluate(
            () =>
              new Promise<void>((finish) =>
                window.addEventListener('resize', () => finish(), { once: true }),
              ),
          );
          await page.setViewportSize({ width, height });
          await resized;
        },
        async countFramesAndAnimations(ms) {
          const previousCounts = await page.evaluate(readFrameAndAnimationCounts);
          await advanceClock(page, ms);
          const { frames, endlessAnimations } = await page.evaluate(readFrameAndAnimationCounts);
          return { frames: frames - previousCounts.frames, endlessAnimations };
        },
      };
    },
    close: () => releaseBrowserContexts(),
  };
};
