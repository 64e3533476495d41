import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { BrowserWindow, BrowserWindowConstructorOptions, WebContentsView } from 'electron';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser, hasVirtualScreen } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

const hasScreen = hasVirtualScreen();
if (!hasScreen) console.warn('Windows on a screen are left out: xvfb, openbox or xdotool is missing.');

let endScreen = () => {};
let env: Record<string, string>;
let opened: OpenedApp;

beforeAll(async () => {
  if (!hasScreen) return;
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x720x24'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  // Whatever runs on it ends with it.
  endScreen = () => screen.kill();
  const [number] = (await once(screen.stdio[3]!, 'data')) as [Buffer];
  env = {
    DISPLAY: `:${String(number).trim()}`,
    ZANDERLOOP_HEADLESS: '0',
    ZANDERLOOP_BROWSER: findBrowser({ display: true })!,
  };
  spawn('openbox', { env: { ...process.env, ...env }, stdio: 'ignore' });
  opened = await openApp({ project: 'tests/desktop/fixture', env });
  // The first key brings a screen its keyboard, and openbox misses what is pressed while it looks at that.
  fromOutside('key', 'shift');
});
afterAll(async () => {
  await opened?.close().catch(() => {});
  endScreen();
});

/** As the user and other programs do. */
const fromOutside = (...args: string[]): string =>
  execFileSync('xdotool', args, { env: { ...process.env, ...env }, encoding: 'utf8' }).trim();

const windowsNamed = (name: string, ...only: string[]): string[] => {
  try {
    return fromOutside('search', ...only, '--name', `^${name}$`).split('\n');
  } catch {
    // There is none, or one that it came across has closed meanwhile.
    return [];
  }
};

const windowNamed = async (name: string): Promise<string> => {
  let found: string[] = [];
  await expect.poll(() => (found = windowsNamed(name))).toHaveLength(1);
  return found[0]!;
};

test.runIf(hasScreen)(
  'on a screen, other programs find windows by name, and what is done to them from outside counts',
  async () => {
    const { app } = opened;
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
    const capture = await windowNamed('Zanderloop Capture');
    const main = await windowNamed('Fixture');

    await app.evaluate(async ({ WebContentsView }) => {
      const view = new WebContentsView();
      Object.assign(globalThis, { view });
      await view.webContents.loadURL('data:text/html,<title>View</title>');
    });
    // The system gives it the focus. The app can't tell when: Playwright has each page believe that it has it.
    const active = () => fromOutside('getactivewindow');
    await expect.poll(active).toBe(await windowNamed('View'));
    await app.evaluate(({ BrowserWindow }) => {
      const { view } = globalThis as unknown as { view: WebContentsView };
      BrowserWindow.getAllWindows()[0]!.contentView.addChildView(view);
    });
    await expect.poll(active).toBe(main);

    const isMinimized = () =>
      app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]!.isMinimized());
    for (const _time of [1, 2]) {
      await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]!.minimize());
      await expect.poll(() => windowsNamed('Fixture', '--onlyvisible')).toEqual([]);
      fromOutside('windowactivate', main);
      await expect.poll(isMinimized).toBe(false);
    }
    fromOutside('windowminimize', main);
    await expect.poll(isMinimized).toBe(true);

    // A stranger's page opens only inside a sandbox, which no journey has.
    expect(windowsNamed('Link - .*')).toEqual([]);

    const ended = once(app.process(), 'exit');
    const close = async (window: string) => {
      fromOutside('windowactivate', window);
      await expect.poll(active).toBe(window);
      fromOutside('key', 'alt+F4');
    };
    await close(main);
    // It takes its view along. Until both have gone, the system may still hand the focus on.
    await expect.poll(() => windowsNamed('(Fixture|View)')).toEqual([]);
    await close(capture);
    expect(await ended).toEqual([0, null]);
  },
);
