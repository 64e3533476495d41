import { existsSync, readdirSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createWidgetFireGate } from '../../src/main/gifts/widgetFireGate.ts';
import { getSettingsHash } from '../../src/overlays/kit/page/identity.ts';
import type { WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { SceneElementWithUrl } from '../../src/shared/records/studio.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { releaseBrowserContexts, openPageWithoutDrawingAndSound } from '../browser.ts';
import { gift, streak } from './gifts.ts';
import { startTestWidgetServer } from './startTestWidgetServer.ts';

const FOLDER = 'src/overlays/widgets';
const KINDS = readdirSync(FOLDER).filter(
  (kind) => !kind.startsWith('_') && existsSync(`${FOLDER}/${kind}/page.html`),
);
const KINDS_PER_TEST = 7;
const GAME = 'ollies-stack';
/**
 * If no action has run for this time, in ms, none will run any more. The time is longer than the longest
 * vote.
 */
const QUIET_MS = 12_000;
/** Short times and low goals, so that every widget reaches its results during the test. */
const QUICK_SETTINGS = {
  secs: 10,
  gap: 4,
  hold: 1500,
  spin: 1500,
  drop: 1200,
  restart: 6000,
  wait: 3,
  goal: 150,
  hp: 130,
  start: 1,
  n: 2,
  per: 'gift',
};

const createQuery = (kind: string, extraSettings: Record<string, string | number>): string => {
  const settings = Object.entries(widgets.get(kind)?.settings ?? {});
  const actions = settings
    .filter(([, { type }]) => type === 'action')
    .map(([param]) => [param, `do-${param}`]);
  const quickSettings = Object.entries(QUICK_SETTINGS).filter(([param]) =>
    settings.some(([ownParam]) => ownParam === param),
  );
  const prizes = [1, 2, 3].map((i) => [`a${i}`, `prize${i}`]);
  return String(
    // Put the most important settings first: if a parameter occurs twice, the page uses the first value.
    new URLSearchParams(
      [...prizes, ...quickSettings, ...actions, ['wg', GAME], ...Object.entries(extraSettings)].map(
        ([param, value]) => [String(param), String(value)],
      ),
    ),
  );
};

const TWIN_SETTINGS = { vol: 33 };
const FIRST_VOLUME = 80;
/**
 * Returns the key of a widget's page in `readDisplays`: the kind of widget, and the volume in the page's URL.
 * When the volume changes, a widget gets a new page. Only the co-host's widget keeps its page, and so the
 * first volume in its URL.
 */
const getPageName = (kind: string, volume: number) =>
  `${kind} vol=${kind === 'puddle_cam' && volume !== TWIN_SETTINGS.vol ? FIRST_VOLUME : volume}`;
/**
 * Returns a scene that contains each widget twice: once with a volume that changes, and a twin whose settings
 * never change.
 */
const createScene = (kinds: readonly string[], volume: number): SceneElementWithUrl[] =>
  kinds.flatMap((kind, i) =>
    ['changed', 'twin'].map((id, row) => ({
      id: `${kind}-${id}`,
      name: kind,
      src: `/w/${kind}.html?${createQuery(kind, id === 'twin' ? TWIN_SETTINGS : { vol: volume })}&t=abc`,
      x: 130 * i,
      y: 300 * row,
      width: 128,
      height: 290,
      nativeWidth: 230,
      nativeHeight: 215,
    })),
  );

const getTwinId = (kind: string): string =>
  getSettingsHash(new URLSearchParams(createQuery(kind, TWIN_SETTINGS)));

type WebSource = {
  server: Awaited<ReturnType<typeof startTestWidgetServer>>;
  page: Page;
  delayMs: number;
  readCount: number;
};
let webSources: WebSource[];
beforeAll(async () => {
  webSources = await Promise.all(
    [0, 300].map(async (delayMs) => {
      const server = await startTestWidgetServer('out/renderer/overlays');
      const page = await openPageWithoutDrawingAndSound({
        viewport: { width: 800, height: 600 },
        reducedMotion: 'reduce',
      });
      // The page draws only five frames a second. Otherwise, dozens of moving widgets would slow down each
      // other's loading.
      await page.addInitScript(() => {
        window.requestAnimationFrame = (callback) =>
          window.setTimeout(() => callback(performance.now()), 200);
      });
      await page.goto(`${server.url}/overlay?t=abc`);
      return { server, page, delayMs, readCount: 0 };
    }),
  );
});
afterAll(async () => {
  await releaseBrowserContexts();
  for (const { server } of webSources) server.close();
});

/** Returns the text of each widget whose page is visible, or "loading" until that page is complete. */
const readDisplays = ({ page }: WebSource) =>
  page.evaluate(() =>
    Object.fromEntries(
      [...document.querySelectorAll<HTMLIFrameElement>('.el:not(.unseen) iframe')].map(
        ({ src, contentDocument }) => [
          `${/(\w+)\.html/.exec(src)?.[1]} ${/[?&](vol=\d+)/.exec(src)?.[1]}`,
          contentDocument?.readyState === 'complete'
            ? contentDocument.body?.innerText.replaceAll(/\s+/g, ' ')
            : 'loading',
        ],
      ),
    ),
  );

const kindGroups = Array.from({ length: Math.ceil(KINDS.length / KINDS_PER_TEST) }, (_, i) =>
  KINDS.slice(KINDS_PER_TEST * i, KINDS_PER_TEST * (i + 1)),
);

test.each(kindGroups)(
  '%s, %s, %s …: a widget whose setting changes ends with the same texts and actions as its twin',
  async (...kinds) => {
    const runOnServers = (run: (server: WebSource['server']) => void) => {
      for (const { server, delayMs } of webSources) setTimeout(run, delayMs, server);
    };
    const sendMessage = (channel: string, payload: object) =>
      runOnServers((server) => server.sendMessage(channel, payload));
    const firedActions: WidgetFireRequest[] = [];
    const checkRequest = createWidgetFireGate(
      () => GAME,
      (_, actionId) => actionId,
      { now: Date.now },
    );
    const responseTimer = setInterval(() => {
      for (const webSource of webSources) {
        const newMessages = webSource.server.widgetMessages.slice(webSource.readCount) as {
          channel: string;
          args: [WidgetFireRequest];
        }[];
        webSource.readCount += newMessages.length;
        for (const {
          channel,
          args: [request],
        } of newMessages) {
          if (channel !== 'wheel:fire') continue;
          const { ok, reason, reply } = checkRequest(request);
          if (ok) firedActions.push(request);
          const result = reason === 'duplicate' || ok ? { ok: true, reason: '' } : { ok, reason };
          if (reply || reason !== 'not-now')
            sendMessage('widget:fired', reply ?? { key: request.key, ...result });
        }
      }
    }, 100);

    const sendEvents = (...gifts: object[]) => {
      for (const event of gifts) sendMessage('tiktok:gift', { ...event, at: Date.now() });
      sendMessage('tiktok:like', { sender: 'lou', count: 7, totalLikeCount: 0 });
      sendMessage('tower:win', {});
      sendMessage('bridge:win', { side: 0, teams: [] });
    };
    const showScene = (volume: number) =>
      runOnServers((server) => server.showScene(createScene(kinds, volume)));
    const isLoading = (text?: string): boolean => text === undefined || text === 'loading';
    const expectLoadedPages = (volume: number) =>
      expect
        .poll(
          async () => {
            const displays = await Promise.all(webSources.map(readDisplays));
            return kinds.filter((kind) =>
              displays.some((texts) =>
                [TWIN_SETTINGS.vol, volume].some((pageVolume) =>
                  isLoading(texts[getPageName(kind, pageVolume)]),
                ),
              ),
            );
          },
          { timeout: 100_000 },
        )
        .toEqual([]);

    for (const { server } of webSources) await expect.poll(() => server.eventStreams.size).toBe(1);
    showScene(FIRST_VOLUME);
    await expectLoadedPages(FIRST_VOLUME);
    const roses = streak(9, { groupId: '7' });
    sendEvents(gift({ sender: 'mia', coins: 50 }), ...roses.slice(0, 4));
    showScene(20);
    sendEvents(...roses.slice(4), gift({ sender: 'lou', coins: 30, giftId: 5269 }));
    await expectLoadedPages(20);
    sendEvents(gift({ sender: 'mia', coins: 20 }));

    /**
     * Returns a widget's text, and the actions that the game has run for it. With `isTwin`, returns those of
     * the widget's twin, whose settings never change.
     */
    const getResult = (texts: Record<string, string>, kind: string, isTwin: boolean) => ({
      folder: `${FOLDER}/${kind}`,
      text: texts[getPageName(kind, isTwin ? TWIN_SETTINGS.vol : 20)],
      firedActions: firedActions
        .filter(
          ({ key = '' }) =>
            key.startsWith(`${kind}:`) && key.startsWith(`${kind}:${getTwinId(kind)}:`) === isTwin,
        )
        .map(({ key = '', actionId }) => `${actionId} ${key.split(':').slice(2).join(':')}`)
        .toSorted(),
    });
    /**
     * Each widget is in the scene twice: its settings are changed during the test, but not those of its twin.
     * Returns the widgets whose result differs from their twin's. Both are read at the same moment, because
     * countdowns are running.
     */
    const findDifferences = async () => {
      const texts = await readDisplays(webSources[0]!);
      const pairs = kinds.map((kind) => [false, true].map((isTwin) => getResult(texts, kind, isTwin)));
      return pairs.filter(([changed, twin]) => JSON.stringify(changed) !== JSON.stringify(twin));
    };
    let lastCount = 0;
    let lastChange = Date.now();
    const isQuiet = () => {
      if (firedActions.length !== lastCount) lastChange = Date.now();
      lastCount = firedActions.length;
      return Date.now() - lastChange > QUIET_MS;
    };
    await expect.poll(isQuiet, { timeout: 200_000, interval: 500 }).toBe(true);
    await expect
      .poll(findDifferences, {
        message: 'After a changed setting, these widgets don’t continue: see `registerRestorableState`',
      })
      .toEqual([]);
    clearInterval(responseTimer);
  },
  400_000,
);
