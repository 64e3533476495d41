import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

let openedApp: OpenedApp;
let page: Page;
beforeAll(async () => {
  openedApp = await openApp({
    projectFolder: 'tests/desktop/fixture',
    env: {
      // Use the full browser, not the headless one: only the full browser can ask whether another program
      // should open a `zlgame:` address.
      ZANDERLOOP_BROWSER: findBrowser({ display: true })!,
      // Let the browser draw a little: if it draws nothing, it doesn't load sounds either.
      ZANDERLOOP_DRAW: 'little',
    },
  });
  page = await openedApp.app.firstWindow();
  await page.waitForSelector('h1');
});
afterAll(() => openedApp.close());

test('a game loads from the app’s own URL scheme, and the app sees only its own addresses', async () => {
  const url = await openedApp.app.evaluate(async ({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    await window!.loadURL('zlgame://game/index.html?lang=en#top');
    return window!.webContents.getURL();
  });
  expect(url).toBe('zlgame://game/index.html?lang=en#top');
  const result = await page.evaluate(async () => {
    const missingFileResponse = await fetch('missing.bin');
    return {
      picture: document.querySelector('img')?.naturalWidth,
      secure: isSecureContext,
      missing: [missingFileResponse.status, await missingFileResponse.text()],
      posted: await (await fetch('/echo', { method: 'POST', body: 'told' })).text(),
    };
  });
  expect(result).toEqual({ picture: 9, secure: true, missing: [404, 'none'], posted: 'POST told' });
});

test('sounds and videos support seeking, because range requests work', async () => {
  const result = await page.evaluate(async () => {
    const rangeResponse = await fetch('tone.wav', { headers: { range: 'bytes=0-3' } });
    const sound = new Audio('tone.wav');
    await new Promise((resolve) => sound.addEventListener('canplaythrough', resolve, { once: true }));
    sound.currentTime = 20;
    await new Promise((resolve) => sound.addEventListener('seeked', resolve, { once: true }));
    return {
      part: [rangeResponse.status, rangeResponse.headers.get('content-range'), await rangeResponse.text()],
      length: Math.round(sound.duration),
      at: sound.currentTime,
    };
  });
  expect(result).toEqual({ part: [206, 'bytes 0-3/240044', 'RIFF'], length: 30, at: 20 });
});

test('a page loaded from disk can show a picture and a frame of a game', async () => {
  await openedApp.app.evaluate(({ app, BrowserWindow }) =>
    BrowserWindow.getAllWindows()[0]!.loadFile(`${app.getAppPath()}/app/index.html`),
  );
  // Click first: only after a click can the browser ask whether another program should open an address. It
  // must not ask this for the `zlgame:` addresses below.
  await page.mouse.click(5, 5);
  const width = await page.evaluate(async () => {
    const picture = new Image();
    picture.src = 'zlgame://game/dot.svg';
    await picture.decode();
    const frame = document.createElement('iframe');
    frame.src = 'zlgame://game/index.html';
    document.body.append(frame);
    return picture.naturalWidth;
  });
  expect(width).toBe(9);
  await page.frameLocator('iframe').locator('h1').waitFor();
  const frames = await openedApp.app.evaluate(({ BrowserWindow }) =>
    BrowserWindow.getAllWindows()[0]!.webContents.mainFrame.frames.map((frame) => frame.url),
  );
  expect(frames).toEqual(['zlgame://game/index.html']);
  // If the browser asked about another program, its question would appear after a moment and block all input.
  // Wait, then check that a click still works.
  await new Promise((resolve) => setTimeout(resolve, 700));
  await page.evaluate(() => addEventListener('click', () => (document.title = 'pressed')));
  await page.mouse.click(5, 5);
  await page.waitForFunction(() => document.title === 'pressed');
});
