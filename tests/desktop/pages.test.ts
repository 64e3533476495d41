import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenedApp, openApp } from './openApp.ts';

let openedApp: OpenedApp;
let page: Page;
beforeAll(async () => {
  openedApp = await openApp({ projectFolder: 'tests/desktop/fixture' });
  page = await openedApp.app.firstWindow();
  await page.waitForSelector('h1');
});
afterAll(() => openedApp.close());

test('the app can prevent its page from navigating and from opening windows', async () => {
  const requests = await openedApp.app.evaluateHandle(({ BrowserWindow }) => {
    const page = BrowserWindow.getAllWindows()[0]!.webContents;
    const requestList: string[] = [];
    page.on('will-navigate', (event) => {
      requestList.push(`go ${event.url.replace(/.*\//, '')}`);
      event.preventDefault();
    });
    page.setWindowOpenHandler(({ url }) => {
      requestList.push(`open ${url}`);
      return { action: 'deny' };
    });
    return requestList;
  });
  const getRequests = async (count: number) => {
    await expect.poll(() => requests.evaluate((list) => list.length)).toBe(count);
    return requests.evaluate((list) => list);
  };
  await page.click('#inside');
  await getRequests(1);
  await page.click('#outside');
  await getRequests(2);
  expect(await page.evaluate(() => window.open('https://example.com/by-code'))).toBeNull();
  expect(await getRequests(3)).toEqual([
    'go other.html',
    'open https://example.com/',
    'open https://example.com/by-code',
  ]);
  expect(await page.title()).toBe('Fixture');
  // The link `#outside` makes the browser open a new window. Check that the app has closed this window before
  // it could load anything.
  const browser = await page.context().newCDPSession(page);
  const listPages = async () => {
    const { targetInfos } = await browser.send('Target.getTargets');
    return targetInfos.filter(({ type }) => type === 'page').map(({ url }) => url.replace(/.*\//, ''));
  };
  await expect.poll(listPages).toEqual(['index.html']);
  // The page can't leave, but the app itself can still load another page: this doesn't cause "will-navigate".
  await openedApp.app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    return window!.loadURL(window!.webContents.getURL().replace('index', 'other'));
  });
  await expect.poll(() => page.title()).toBe('Other');
});

test('if a page can’t be loaded, the event and the rejected promise contain the reason', async () => {
  const results = await openedApp.app.evaluate(async ({ BrowserWindow }) => {
    const window = new BrowserWindow({ show: false });
    const failures: unknown[] = [];
    window.webContents.on('did-fail-load', (_event, code, reason) => failures.push([code, reason]));
    await window.loadFile('/nowhere.html').catch((error: Error) => failures.push(error.message));
    window.destroy();
    return failures;
  });
  expect(results).toEqual([
    [-6, 'ERR_FILE_NOT_FOUND'],
    "ERR_FILE_NOT_FOUND (-6) loading 'file:///nowhere.html'",
  ]);
});

test('a hidden window reports that it is ready after its first frame, and all its state changes in order', async () => {
  const windowEvents = await openedApp.app.evaluate(async ({ BrowserWindow }) => {
    const eventNames: string[] = [];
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
    for (const name of names) window.on(name as 'show', () => eventNames.push(name));
    window.on('page-title-updated', (event) => event.preventDefault());
    const readyToShow = new Promise<void>((resolve) => window.once('ready-to-show', () => resolve()));
    await window.loadURL('data:text/html,<title>Changed</title><h1>Painted</h1>');
    await readyToShow;
    window.show();
    const isPageActive = () =>
      window.webContents.executeJavaScript('document.hasFocus() && !document.hidden');
    window.minimize();
    eventNames.push(`seen: ${await isPageActive()}`);
    window.restore();
    eventNames.push(`seen: ${await isPageActive()}`);
    window.maximize();
    const width: number = await window.webContents.executeJavaScript(
      'new Promise((resolve) => innerWidth > 640 ? resolve(innerWidth) : addEventListener("resize", () => resolve(innerWidth)))',
    );
    window.unmaximize();
    eventNames.push(window.getTitle(), String(window.getContentSize()), String(width));
    const closed = new Promise<void>((resolve) => window.once('closed', () => resolve()));
    window.close();
    await closed;
    return eventNames;
  });
  expect(windowEvents).toEqual([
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

test('a view in a window has its own page, and ends with the window', async () => {
  const viewResults = await openedApp.app.evaluate(
    async ({ app, BrowserWindow, ipcMain, WebContentsView }) => {
      const window = new BrowserWindow({ show: false });
      const view = new WebContentsView({
        webPreferences: { preload: `${app.getAppPath()}/app/preload.cjs` },
      });
      window.contentView.addChildView(view);
      view.setBounds({ x: 20, y: 30, width: 200, height: 100 });
      const viewMessage = new Promise((resolve) =>
        ipcMain.once('from-view', (event, size) =>
          resolve([size, BrowserWindow.fromWebContents(event.sender) === window]),
        ),
      );
      await view.webContents.loadFile(`${app.getAppPath()}/app/index.html`);
      await view.webContents.executeJavaScript(
        'new Promise((done) => innerWidth === 200 ? done() : addEventListener("resize", done)).then(() => api.send("from-view", [innerWidth, innerHeight]))',
      );
      const viewSize = await viewMessage;
      window.destroy();
      return [viewSize, view.webContents.isDestroyed()];
    },
  );
  expect(viewResults).toEqual([[[200, 100], true], true]);
});

test('the app receives an event when a page crashes, and can load the page again', async () => {
  const result = await openedApp.app.evaluate(async ({ BrowserWindow }) => {
    const window = new BrowserWindow({ show: false });
    await window.loadURL('data:text/html,<title>Before</title>');
    const crashReported = new Promise((resolve) =>
      window.webContents.once('render-process-gone', (_event, details) => resolve(details.reason)),
    );
    await window.loadURL('chrome://crash').catch(() => {});
    const reason = await crashReported;
    await window.loadURL('data:text/html,<title>After</title>');
    const title: unknown = await window.webContents.executeJavaScript('document.title');
    window.destroy();
    return [reason, title];
  });
  expect(result).toEqual(['crashed', 'After']);
});
