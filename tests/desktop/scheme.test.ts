import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

let opened: OpenedApp;
let page: Page;
beforeAll(async () => {
  opened = await openApp({
    project: 'tests/desktop/fixture',
    env: {
      // Unlike the headless shell, the whole browser would ask whether another program may open such a scheme.
      ZANDERLOOP_BROWSER: findBrowser({ display: true })!,
      // Its sounds load.
      ZANDERLOOP_DRAW: 'little',
    },
  });
  page = await opened.app.firstWindow();
  await page.waitForSelector('h1');
});
afterAll(() => opened.close());

test('a game loads from the app’s own scheme, and the app sees only its own addresses', async () => {
  const url = await opened.app.evaluate(async ({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    await window!.loadURL('zlgame://game/index.html?lang=en#top');
    return window!.webContents.getURL();
  });
  expect(url).toBe('zlgame://game/index.html?lang=en#top');
  const found = await page.evaluate(async () => {
    const missing = await fetch('missing.bin');
    return {
      picture: document.querySelector('img')?.naturalWidth,
      secure: isSecureContext,
      missing: [missing.status, await missing.text()],
      posted: await (await fetch('/echo', { method: 'POST', body: 'told' })).text(),
    };
  });
  expect(found).toEqual({ picture: 9, secure: true, missing: [404, 'none'], posted: 'POST told' });
});

test('sound and film can be sought in, by ranges', async () => {
  const found = await page.evaluate(async () => {
    const part = await fetch('tone.wav', { headers: { range: 'bytes=0-3' } });
    const sound = new Audio('tone.wav');
    await new Promise((resolve) => sound.addEventListener('canplaythrough', resolve, { once: true }));
    sound.currentTime = 20;
    await new Promise((resolve) => sound.addEventListener('seeked', resolve, { once: true }));
    return {
      part: [part.status, part.headers.get('content-range'), await part.text()],
      length: Math.round(sound.duration),
      at: sound.currentTime,
    };
  });
  expect(found).toEqual({ part: [206, 'bytes 0-3/240044', 'RIFF'], length: 30, at: 20 });
});

test('a page from disk shows a game’s picture, and a frame of it', async () => {
  await opened.app.evaluate(({ app, BrowserWindow }) =>
    BrowserWindow.getAllWindows()[0]!.loadFile(`${app.getAppPath()}/app/index.html`),
  );
  // What follows a press may open other programs.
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
  const frames = await opened.app.evaluate(({ BrowserWindow }) =>
    BrowserWindow.getAllWindows()[0]!.webContents.mainFrame.frames.map((frame) => frame.url),
  );
  expect(frames).toEqual(['zlgame://game/index.html']);
  // The browser's question would come a moment later, and take all input from the page.
  await new Promise((later) => setTimeout(later, 700));
  await page.evaluate(() => addEventListener('click', () => (document.title = 'pressed')));
  await page.mouse.click(5, 5);
  await page.waitForFunction(() => document.title === 'pressed');
});
