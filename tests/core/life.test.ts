import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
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
