import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp, waitForExit } from '../desktop/openApp.ts';

let openedApp: OpenedApp | undefined;
afterEach(() => openedApp?.close().catch(() => {}));

test('a crashed launcher page reloads, and the launcher writes its event log before it ends', async () => {
  openedApp = await openApp();
  const { app } = openedApp;
  const page = await app.firstWindow();
  await page.waitForFunction(() => window.api);
  const mainWindow = await app.browserWindow(page);
  const pageReloaded = mainWindow.evaluate(
    ({ webContents }) =>
      new Promise<void>((resolve) =>
        webContents.once('render-process-gone', () => webContents.once('did-finish-load', () => resolve())),
      ),
  );
  const session = await app.context().newCDPSession(page);
  // Don't wait for this call: it never returns, because the page crashes.
  void session.send('Page.crash').catch(() => {});
  await pageReloaded;
  expect(
    await mainWindow.evaluate(({ webContents }) => webContents.executeJavaScript('typeof window.api')),
  ).toBe('object');

  const eventLog = join(
    await app.evaluate((electron) => electron.app.getPath('userData')),
    'logs/gift-feed.log',
  );
  const exited = waitForExit({ app });
  app.process().kill('SIGTERM');
  expect(await exited).toBe(0);
  expect(readFileSync(eventLog, 'utf8')).toMatch(/"mode":"launcher","ev":"crash","kind":"launcher-page"/);
});

test('a page still draws 3D graphics after the graphics process has crashed twice', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'zanderloop-'));
  try {
    // A headless browser has no separate graphics process. This wrapper script starts it with one.
    const browser = join(folder, 'browser');
    const wrapperScript = `#!/bin/bash\nexec '${findBrowser({ display: false })}' "\${@/#--in-process-gpu/--mute-audio}"\n`;
    writeFileSync(browser, wrapperScript, { mode: 0o755 });
    openedApp = await openApp({ env: { ZANDERLOOP_BROWSER: browser } });
    const page = await openedApp.app.firstWindow();
    await page.waitForFunction(() => window.api);
    const session = await openedApp.app.context().newCDPSession(page);
    const restoreCounter = await page.evaluateHandle(() => {
      const canvas = document.createElement('canvas');
      const counter = { canvas, done: 0 };
      canvas.getContext('webgl2');
      canvas.addEventListener('webglcontextlost', (event) => event.preventDefault());
      canvas.addEventListener('webglcontextrestored', () => counter.done++);
      return counter;
    });
    for (const crash of [1, 2]) {
      await session.send('Browser.crashGpuProcess');
      await expect.poll(() => restoreCounter.evaluate(({ done }) => done)).toBe(crash);
    }
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
});
