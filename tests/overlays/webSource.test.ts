/*
 * Tests the web source, the page that shows a scene of widgets in frames and links them to the app
 * through one event stream. A local test server plays the app: it sends scenes and events, counts
 * the open streams, and collects the messages from widgets. The first tests cover layout, event
 * delivery and requests, and the later ones make connections or downloads fail and expect the page
 * to recover. The server is shared, so the tests close their pages, and several wait for the
 * stream count before they send anything.
 */
import type { Browser, Frame, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type * as Kit from '../../src/overlays/kit/kit.ts';
import type { SceneElementWithUrl } from '../../src/shared/records/studio.ts';
import { releaseBrowserContexts, openBrowser } from '../browser.ts';
import { gift } from './gifts.ts';
import { startTestWidgetServer } from './startTestWidgetServer.ts';

/**
 * Exists at run time only in the widgets' pages. Use it inside functions that are evaluated there,
 * as the test process has no such variable.
 */
declare const WKFX: typeof Kit;

/**
 * The ID doubles as the label's text, which is how the tests find a frame again. The parameter
 * after it matters too, since `findFrame` searches for the text including the following "&".
 */
const createItem = (id: string, fields: Partial<SceneElementWithUrl> = {}): SceneElementWithUrl => ({
  id,
  name: id,
  src: `/w/text_label.html?text=${id}&t=abc`,
  x: 0,
  y: 0,
  width: 320,
  height: 70,
  nativeWidth: 640,
  nativeHeight: 140,
  ...fields,
});

let browser: Browser;
let server: Awaited<ReturnType<typeof startTestWidgetServer>>;
beforeAll(async () => {
  browser = await openBrowser();
  server = await startTestWidgetServer('out/renderer/overlays');
});
afterAll(async () => {
  await releaseBrowserContexts();
  server.close();
});

/**
 * The closing "&" keeps one text from matching a longer one that begins the same way. The frame
 * element exists before its scripts have run, so this also waits for `WKFX`, which the tests use
 * next.
 */
const findFrame = async (page: Page, text: string): Promise<Frame> => {
  const element = await page.waitForSelector(`iframe[src*="text=${text}&"]`);
  const frame = await element.contentFrame();
  await frame?.waitForFunction(() => typeof WKFX === 'object');
  return frame as Frame;
};

test('a web source shows the scene, passes events to the widgets, and sends their requests', async () => {
  const page = await browser.newPage({ viewport: { width: 1600, height: 900 } });
  await page.goto(`${server.url}/overlay?t=abc`);
  await page.getByText('Zanderloop overlay connected').waitFor();
  server.sendMessage('audio:sfxVolume', 0.4);

  // The second item ends at 480 + 320 = 800 and 530 + 70 = 600, which sets the scene's size.
  // Scaled by 1.5, the scene is 1200 px wide, leaving 200 px on each side, so the item starts at
  // 200 + 480 × 1.5 = 920.
  server.showScene([createItem('one'), createItem('two', { x: 480, y: 530 })]);
  const firstFrame = await findFrame(page, 'one');
  const secondFrame = await findFrame(page, 'two');
  expect(await page.getByText('Zanderloop overlay connected').isVisible()).toBe(false);
  // The scene of 800 × 600 px is scaled by 1.5 to fit into 1600 × 900 px, and centered.
  expect(await (await secondFrame.frameElement()).boundingBox()).toEqual({
    x: 920,
    y: 795,
    width: 480,
    height: 105,
  });

  // The list lives in the widget's window, so a reload would delete it. The check after the next
  // scene relies on that.
  await firstFrame.evaluate(() => {
    const senders: unknown[] = [];
    Object.assign(window, { senders });
    WKFX.on('gift', (event) => {
      senders.push(event.sender);
      WKFX.fireAction('game', 'tnt', { key: WKFX.eventKey(event) });
    });
  });
  // The message ID must reappear as the 7 in the key of the action request, which ties the request
  // to this one gift.
  server.sendMessage('tiktok:gift', gift({ msgId: '7' }));
  await expect
    .poll(() => server.widgetMessages)
    .toContainEqual({
      channel: 'wheel:fire',
      args: [
        expect.objectContaining({ actionId: 'tnt', key: expect.stringMatching(/^text_label:\w+:7#0$/) }),
      ],
    });

  // A widget keeps its page, and so its totals, when it is moved or gets a new neighbor.
  server.showScene([createItem('three'), createItem('one', { x: 100 })]);
  // Once the new neighbor is ready, the change of the scene has taken effect. The item "two" is no
  // longer part of it, so two elements remain.
  await findFrame(page, 'three');
  expect(await firstFrame.evaluate(() => (window as unknown as { senders: unknown[] }).senders)).toEqual([
    'kayla',
  ]);
  expect(await page.locator('.el').count()).toBe(2);
  // All widgets of the scene share one event stream.
  expect(server.eventStreams.size).toBe(1);
  // When the streamer stops the link, the page gets an empty scene. Viewers must then see nothing, not even
  // the note that the overlay is connected.
  server.showScene([]);
  await expect.poll(() => page.locator('.el').count()).toBe(0);
  expect(await page.getByText('Zanderloop overlay connected').isVisible()).toBe(false);
  await page.close();
  // Closing the page must also end its stream, or the next tests would start with a wrong count.
  await expect.poll(() => server.eventStreams.size).toBe(0);
});

test('until a page has loaded its scene, viewers see no hint that is meant for the streamer', async () => {
  const page = await browser.newPage();
  // The handler neither answers nor forwards the requests, so they stay pending and the page
  // remains in the state before its first scene.
  await page.route('**/api/**', () => {});
  await page.goto(`${server.url}/overlay?t=abc`);
  expect(await page.getByText('Zanderloop overlay connected').isVisible()).toBe(false);
  await page.close();
});

test('a widget that loads late gets the current volume, and a refused request gets its reason', async () => {
  const page = await browser.newPage();
  await page.goto(`${server.url}/overlay?t=abc&fit=anchor`);
  await expect.poll(() => server.eventStreams.size).toBe(1);
  // Sent before the scene has any widget, so the late one can't have heard this message itself and
  // has to get the volume in another way.
  server.sendMessage('audio:sfxVolume', 0.4);
  server.showScene([createItem('late')]);
  const lateFrame = await findFrame(page, 'late');
  const results = await lateFrame.evaluate(async () => {
    WKFX.useAudio();
    // Turns the rejection into its text, which can be returned from the page and compared.
    const errorMessage = await window.gameAPI?.getGiftImages('game').catch((error: Error) => error.message);
    // Two decimals hide the rounding errors of floating-point numbers.
    return [
      WKFX.gain().toFixed(2),
      errorMessage,
      'onTiktokChat' in (window.gameAPI ?? {}),
      typeof window.gameAPI?.quitApp,
    ];
  });
  expect(results).toEqual(['0.32', 'unknown invoke', false, 'function']);
  await page.close();
});

test('a page in a frame inside a game has no `gameAPI` of its own, which would hide the game’s', async () => {
  const page = await browser.newPage();
  await page.goto(`${server.url}/w/text_label.html?t=abc`);
  const bridges = await page.evaluate(async () => {
    const frame = document.createElement('iframe');
    frame.src = location.href;
    document.body.append(frame);
    // Waiting is essential: before the frame has loaded, it contains an empty document without
    // `gameAPI`, and the test would pass for the wrong reason.
    await new Promise((finish) => frame.addEventListener('load', finish));
    return [typeof window.gameAPI, typeof frame.contentWindow?.gameAPI];
  });
  expect(bridges).toEqual(['object', 'undefined']);
  await page.close();
});

test('a web source that the starting server has refused connects again, and names the last event that it has received', async () => {
  const page = await browser.newPage();
  await page.goto(`${server.url}/overlay?t=abc`);
  await expect.poll(() => server.eventStreams.size).toBe(1);
  // Refuses a single connection. The second attempt gets through, so the page has to try again
  // after an error status, too.
  await page.route('**/api/events*', (route) => route.fulfill({ status: 503 }), { times: 1 });
  // Starts to listen before the streams are ended, because the new request could otherwise go out
  // unnoticed. It is awaited only afterwards.
  const reconnection = page.waitForRequest('**/api/events?t=abc&heard=last');
  for (const stream of server.eventStreams) stream.end();
  await reconnection;
  await expect.poll(() => server.eventStreams.size).toBe(1);
  await page.close();
});

test.each([
  ['its page', '**/w/text_label.html*'],
  ['a script that it needs', '**/_wkfx.js'],
])('a widget appears even if %s couldn’t be loaded at first', async (_, address) => {
  const page = await browser.newPage();
  let refusedCount = 0;
  // The first request is aborted and later ones pass, so the widget can appear only if its page or
  // script is requested again.
  await page.route(address, (route) => (refusedCount++ < 1 ? route.abort() : route.continue()));
  server.showScene([createItem('soon')]);
  await page.goto(`${server.url}/overlay?t=abc`);
  // Looks the frame up anew at each poll, because a repeated attempt may replace it.
  const findWidgetFrame = () => page.frames().find((frame) => frame.url().includes('text=soon'));
  await expect
    .poll(() => findWidgetFrame()?.evaluate(() => document.body.textContent.includes('soon') && typeof WKFX))
    .toBe('object');
  await page.close();
});

test('a widget appears even if half of its page was lost', async () => {
  const page = await browser.newPage();
  // Must come before the page is opened, so that the page's timers run on the clock that the test
  // moves forward.
  await page.clock.install();
  server.truncateNextResponse('text_label.html');
  server.showScene([createItem('half')]);
  // The default would wait until everything has loaded, including the frame whose page is
  // incomplete.
  await page.goto(`${server.url}/overlay?t=abc`, { waitUntil: 'commit' });
  const findWidgetFrame = () => page.frames().find((frame) => frame.url().includes('text=half'));
  const getState = () => findWidgetFrame()?.evaluate(() => [typeof window.gameAPI, document.readyState]);
  // Half of the page is enough for `gameAPI` to exist, so its presence alone doesn't prove that a
  // widget is complete; the document is still loading.
  await expect.poll(getState).toEqual(['object', 'loading']);
  // Skips the waiting time after which the page gives up on the unfinished frame. Only one
  // response was cut short, so the next attempt gets the whole page.
  await page.clock.fastForward(30_000);
  await expect.poll(getState).toEqual(['object', 'complete']);
  await page.close();
});
