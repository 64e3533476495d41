import { once } from 'node:events';
import { createServer } from 'node:net';
import { afterEach, expect, test } from 'vitest';
import { openBrowser } from '../browser.ts';
import { IN_ELECTRON } from '../desktop/openApp.ts';
import { startJourney, type Journey } from '../startJourney.ts';

let journey: Journey | undefined;
afterEach(() => journey?.close());

/** Somebody else may have taken the port already, which is as good. */
async function takePort(port: number) {
  const server = createServer().listen(port, '127.0.0.1');
  await once(server, 'listening').catch(() => {});
  return server;
}

test('signs in with Google through the browser, with two of the ports taken', async ({ skip }) => {
  skip(IN_ELECTRON, 'Electron keeps no record of the links that it opens.');
  const taken = await Promise.all([8765, 8766].map(takePort));
  journey = await startJourney({ isPackaged: true });
  const { page, launcher } = journey;
  const browser = await (await openBrowser()).newContext();
  const web = await browser.newPage();
  /** What the launcher opens in the browser. */
  const goToGoogle = async () => {
    const opened = launcher.app.evaluate(
      (electron) =>
        new Promise<string>((resolve) =>
          (electron as unknown as { recorded: NodeJS.EventEmitter }).recorded.once('opened', resolve),
        ),
    );
    await page.getByRole('button', { name: 'Continue with Google' }).click();
    await web.goto(await opened);
  };

  await goToGoogle();
  await web.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('dialog').getByText('Google sign-in was canceled.').waitFor();
  await page.keyboard.press('Escape');

  await goToGoogle();
  await web.getByLabel('E-mail').fill('mia@example.com');
  await web.getByRole('button', { name: 'Continue' }).click();
  await web.getByRole('heading', { name: "You're all set" }).waitFor();
  expect(['8765', '8766']).not.toContain(new URL(web.url()).port);
  await page.getByRole('button', { name: 'Continue with Google' }).waitFor({ state: 'detached' });
  const account = await page.evaluate(() => JSON.stringify(localStorage));
  expect(account).toContain('mia@example.com');
  for (const server of taken) server.close();
});
