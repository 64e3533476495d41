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
  // The window that the browser itself makes for a link goes again, unseen and without having fetched anything.
  const browser = await page.context().newCDPSession(page);
  const pages = async () => {
    const { targetInfos } = await browser.send('Target.getTargets');
    return targetInfos.filter(({ type }) => type === 'page').map(({ url }) => url.replace(/.*\//, ''));
  };
  await expect.poll(pages).toEqual(['index.html']);
  // Its own loads ask nobody.
  await opened.app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    return window!.loadURL(window!.webContents.getURL().replace('index', 'other'));
  });
  await expect.poll(() => page.title()).toBe('Other');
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
    const isSeen = () => window.webContents.executeJavaScript('document.hasFocus() && !document.hidden');
    window.minimize();
    told.push(`seen: ${await isSeen()}`);
    window.restore();
    told.push(`seen: ${await isSeen()}`);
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
    'seen: false',
    'restore',
    'seen: true',
    'maximize',
    'unmaximize',
    'Kept',
    '640,360',
    '1920',
    'close',
    'closed',
  ]);
});

test('a view on a window is a page of its own that ends with the window', async () => {
  const told = await opened.app.evaluate(async ({ app, BrowserWindow, ipcMain, WebContentsView }) => {
    const window = new BrowserWindow({ show: false });
    const view = new WebContentsView({ webPreferences: { preload: `${app.getAppPath()}/app/preload.cjs` } });
    window.contentView.addChildView(view);
    view.setBounds({ x: 20, y: 30, width: 200, height: 100 });
    const heard = new Promise((resolve) =>
      ipcMain.once('from-view', (event, size) =>
        resolve([size, BrowserWindow.fromWebContents(event.sender) === window]),
      ),
    );
    await view.webContents.loadFile(`${app.getAppPath()}/app/index.html`);
    await view.webContents.executeJavaScript(
      'new Promise((done) => innerWidth === 200 ? done() : addEventListener("resize", done)).then(() => api.send("from-view", [innerWidth, innerHeight]))',
    );
    const answer = await heard;
    window.destroy();
    return [answer, view.webContents.isDestroyed()];
  });
  expect(told).toEqual([[[200, 100], true], true]);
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
