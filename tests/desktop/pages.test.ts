import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenedApp, openApp } from './openApp.ts';

let opened: OpenedApp;
let page: Page;
beforeAll(async () => {
  opened = await openApp({ project: 'tests/desktop/fixture' });
  page = await opened.app.firstWindow();
  await page.waitForSelector('h1');
});
afterAll(() => opened.close());

test('the app decides where its page may go, and whether it may open windows', async () => {
  const asked = await opened.app.evaluateHandle(({ BrowserWindow }) => {
    const page = BrowserWindow.getAllWindows()[0]!.webContents;
    const asked: string[] = [];
    page.on('will-navigate', (event) => {
      asked.push(`go ${event.url.replace(/.*\//, '')}`);
      event.preventDefault();
    });
    page.setWindowOpenHandler(({ url }) => {
      asked.push(`open ${url}`);
      return { action: 'deny' };
    });
    return asked;
  });
  const entries = async (count: number) => {
    await expect.poll(() => asked.evaluate((list) => list.length)).toBe(count);
    return asked.evaluate((list) => list);
  };
  await page.click('#inside');
  await entries(1);
  await page.click('#outside');
  await entries(2);
  expect(await page.evaluate(() => window.open('https://example.com/by-code'))).toBeNull();
  expect(await entries(3)).toEqual([
    'go other.html',
    'open https://example.com/',
    'open https://example.com/by-code',
  ]);
  expect(await page.title()).toBe('Fixture');
  await expect.poll(() => opened.app.windows().length).toBe(1);
  // Its own loads ask nobody.
  await opened.app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    return window!.loadURL(window!.webContents.getURL().replace('index', 'other'));
  });
  expect(await page.title()).toBe('Other');
});

test('a load that fails says why, by event and by its promise', async () => {
  const told = await opened.app.evaluate(async ({ BrowserWindow }) => {
    const window = new BrowserWindow({ show: false });
    const told: unknown[] = [];
    window.webContents.on('did-fail-load', (_event, code, reason) => told.push([code, reason]));
    await window.loadFile('/nowhere.html').catch((error: Error) => told.push(error.message));
    window.destroy();
    return told;
  });
  expect(told).toEqual([
    [-6, 'ERR_FILE_NOT_FOUND'],
    "ERR_FILE_NOT_FOUND (-6) loading 'file:///nowhere.html'",
  ]);
});

test('a hidden window is ready to show once it has painted, and goes through its states in order', async () => {
  const told = await opened.app.evaluate(async ({ BrowserWindow }) => {
    const told: string[] = [];
    const window = new BrowserWindow({ show: false, width: 640, height: 360, title: 'Kept' });
    const names = [
      'ready-to-show',
      'show',
      'focus',
      'minimize',
      'restore',
      'maximize',
      'unmaximize',
      'close',
      'closed',
    ];
    for (const name of names) window.on(name as 'show', () => told.push(name));
    window.on('page-title-updated', (event) => event.preventDefault());
    const ready = new Promise<void>((resolve) => window.once('ready-to-show', () => resolve()));
    await window.loadURL('data:text/html,<title>Changed</title><h1>Painted</h1>');
    await ready;
    window.show();
    window.minimize();
    window.restore();
    window.maximize();
    const width: number = await window.webContents.executeJavaScript(
      'new Promise((resolve) => innerWidth > 640 ? resolve(innerWidth) : addEventListener("resize", () => resolve(innerWidth)))',
    );
    window.unmaximize();
    told.push(window.getTitle(), String(window.getContentSize()), String(width));
    const closed = new Promise<void>((resolve) => window.once('closed', () => resolve()));
    window.close();
    await closed;
    return told;
  });
  expect(told).toEqual([
    'ready-to-show',
    'show',
    'focus',
    'minimize',
    'restore',
    'maximize',
    'unmaximize',
    'Kept',
    '640,360',
    '1920',
    'close',
    'closed',
  ]);
});

test('a page that crashes is told of, and can be loaded again', async () => {
  const told = await opened.app.evaluate(async ({ BrowserWindow }) => {
    const window = new BrowserWindow({ show: false });
    await window.loadURL('data:text/html,<title>Before</title>');
    const gone = new Promise((resolve) =>
      window.webContents.once('render-process-gone', (_event, how) => resolve(how.reason)),
    );
    await window.loadURL('chrome://crash').catch(() => {});
    const reason = await gone;
    await window.loadURL('data:text/html,<title>After</title>');
    const title: unknown = await window.webContents.executeJavaScript('document.title');
    window.destroy();
    return [reason, title];
  });
  expect(told).toEqual(['crashed', 'After']);
});
