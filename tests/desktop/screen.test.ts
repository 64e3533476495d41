import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { BrowserWindow, BrowserWindowConstructorOptions, WebContentsView } from 'electron';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser, canStartVirtualScreen } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

const canRunScreen = canStartVirtualScreen();
if (!canRunScreen) console.warn('Windows on a screen are left out: xvfb, openbox or xdotool is missing.');

let stopScreen = () => {};
let env: Record<string, string>;
let openedApp: OpenedApp;

beforeAll(async () => {
  if (!canRunScreen) return;
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x720x24'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  // All programs on this virtual screen end with it.
  stopScreen = () => screen.kill();
  const [number] = (await once(screen.stdio[3]!, 'data')) as [Buffer];
  env = {
    DISPLAY: `:${String(number).trim()}`,
    ZANDERLOOP_HEADLESS: '0',
    ZANDERLOOP_BROWSER: findBrowser({ display: true })!,
  };
  spawn('openbox', { env: { ...process.env, ...env }, stdio: 'ignore' });
  openedApp = await openApp({ projectFolder: 'tests/desktop/fixture', env });
  // The first key press initialises the keyboard, and openbox ignores keys during that time.
  runXdotool('key', 'shift');
});
afterAll(async () => {
  await openedApp?.close().catch(() => {});
  stopScreen();
});

/** Controls windows as the user or another program would. */
const runXdotool = (...args: string[]): string =>
  execFileSync('xdotool', args, { env: { ...process.env, ...env }, encoding: 'utf8' }).trim();

const findWindows = (name: string, ...options: string[]): string[] => {
  try {
    return runXdotool('search', ...options, '--name', `^${name}$`).split('\n');
  } catch {
    // No window was found, or one was closed during the search.
    return [];
  }
};

const waitForWindow = async (name: string): Promise<string> => {
  let foundWindows: string[] = [];
  await expect.poll(() => (foundWindows = findWindows(name))).toHaveLength(1);
  return foundWindows[0]!;
};

test.runIf(canRunScreen)(
  'on a screen, other programs can find the app’s windows by name, and focus, minimise and close them',
  async () => {
    const { app } = openedApp;
    await app.firstWindow();
    await app.evaluate(async ({ shell }) => {
      const { openWindow } = globalThis as unknown as {
        openWindow(options: BrowserWindowConstructorOptions): BrowserWindow;
      };
      const capture = openWindow({ title: 'Zanderloop Capture', show: false });
      capture.on('page-title-updated', (event) => event.preventDefault());
      capture.showInactive();
      await capture.loadURL('data:text/html,<title>Page</title>');
      await shell.openExternal('data:text/html,<title>Link</title>');
    });
    const capture = await waitForWindow('Zanderloop Capture');
    const mainWindow = await waitForWindow('Fixture');

    await app.evaluate(async ({ WebContentsView }) => {
      const view = new WebContentsView();
      Object.assign(globalThis, { view });
      await view.webContents.loadURL('data:text/html,<title>View</title>');
    });
    // Ask the window manager: the app can't know, because Playwright makes every page believe that it has the
    // focus.
    const getActiveWindow = () => runXdotool('getactivewindow');
    await expect.poll(getActiveWindow).toBe(await waitForWindow('View'));
    await app.evaluate(({ BrowserWindow }) => {
      const { view } = globalThis as unknown as { view: WebContentsView };
      BrowserWindow.getAllWindows()[0]!.contentView.addChildView(view);
    });
    await expect.poll(getActiveWindow).toBe(mainWindow);

    const isMinimized = () =>
      app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]!.isMinimized());
    for (const _time of [1, 2]) {
      await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]!.minimize());
      await expect.poll(() => findWindows('Fixture', '--onlyvisible')).toEqual([]);
      runXdotool('windowactivate', mainWindow);
      await expect.poll(isMinimized).toBe(false);
    }
    runXdotool('windowminimize', mainWindow);
    await expect.poll(isMinimized).toBe(true);

    // The app has opened a link with `openExternal`. Its page must not appear: during tests, the browser has
    // no sandbox, so a page from the internet could do harm.
    expect(findWindows('Link - .*')).toEqual([]);

    const appExit = once(app.process(), 'exit');
    const closeByKeyboard = async (window: string) => {
      runXdotool('windowactivate', window);
      await expect.poll(getActiveWindow).toBe(window);
      runXdotool('key', 'alt+F4');
    };
    await closeByKeyboard(mainWindow);
    // The main window contains a second page, its view. Wait until both are closed: before that, the keyboard
    // focus may still move from one to the other.
    await expect.poll(() => findWindows('(Fixture|View)')).toEqual([]);
    await closeByKeyboard(capture);
    expect(await appExit).toEqual([0, null]);
  },
);
