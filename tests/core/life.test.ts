import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from '../desktop/openApp.ts';

let opened: OpenedApp | undefined;
afterEach(() => opened?.close().catch(() => {}));

test('a launcher page that crashes comes back; asked to end, the launcher writes its event log and goes', async () => {
  opened = await openApp();
  const { app } = opened;
  const page = await app.firstWindow();
  await page.waitForFunction(() => window.api);
  const main = await app.browserWindow(page);
  const back = main.evaluate(
    ({ webContents }) =>
      new Promise<void>((resolve) =>
        webContents.once('render-process-gone', () => webContents.once('did-finish-load', () => resolve())),
      ),
  );
  const session = await app.context().newCDPSession(page);
  // Never answered: the page that would do so has gone.
  void session.send('Page.crash').catch(() => {});
  await back;
  expect(await main.evaluate(({ webContents }) => webContents.executeJavaScript('typeof window.api'))).toBe(
    'object',
  );

  const eventLog = join(
    await app.evaluate((electron) => electron.app.getPath('userData')),
    'logs/gift-feed.log',
  );
  const exited = new Promise((resolve) => app.process().once('exit', resolve));
  app.process().kill('SIGTERM');
  expect(await exited).toBe(0);
  expect(readFileSync(eventLog, 'utf8')).toMatch(/"mode":"launcher","ev":"crash","kind":"launcher-page"/);
});

test('a page goes on drawing in 3D after two crashes of the graphics process', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'zanderloop-'));
  try {
    // Without a screen the graphics have no process of their own.
    const browser = join(folder, 'browser');
    const start = `#!/bin/bash\nexec '${findBrowser({ display: false })}' "\${@/#--in-process-gpu/--mute-audio}"\n`;
    writeFileSync(browser, start, { mode: 0o755 });
    opened = await openApp({ env: { ZANDERLOOP_BROWSER: browser } });
    const page = await opened.app.firstWindow();
    await page.waitForFunction(() => window.api);
    const session = await opened.app.context().newCDPSession(page);
    const returns = await page.evaluateHandle(() => {
      const canvas = document.createElement('canvas');
      const count = { canvas, done: 0 };
      canvas.getContext('webgl2');
      canvas.addEventListener('webglcontextlost', (event) => event.preventDefault());
      canvas.addEventListener('webglcontextrestored', () => count.done++);
      return count;
    });
    for (const crash of [1, 2]) {
      await session.send('Browser.crashGpuProcess');
      await expect.poll(() => returns.evaluate(({ done }) => done)).toBe(crash);
    }
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
});
