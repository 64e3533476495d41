import { once } from 'node:events';
import { createServer } from 'node:net';
import { afterEach, expect, test } from 'vitest';
import { openBrowser } from '../browser.ts';
import { RUNS_IN_REAL_ELECTRON } from '../desktop/openApp.ts';
import { startLauncherWithServices, type LauncherWithServices } from '../startLauncherWithServices.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(() => launcherWithServices?.close());

/** Occupies the port. If another program already uses the port, the test works as well. */
async function occupyPort(port: number) {
  const server = createServer().listen(port, '127.0.0.1');
  await once(server, 'listening').catch(() => {});
  return server;
}

test('the streamer can sign in with Google in the browser, even if two of the launcher’s ports are taken', async ({
  skip,
}) => {
  skip(RUNS_IN_REAL_ELECTRON, 'Electron keeps no record of the links that it opens.');
  const servers = await Promise.all([8765, 8766].map(occupyPort));
  launcherWithServices = await startLauncherWithServices({ isPackaged: true });
  const { page, launcher } = launcherWithServices;
  const browser = await (await openBrowser()).newContext();
  const browserPage = await browser.newPage();
  /** Clicks the sign-in button and opens the page that the launcher would open in the system's browser. */
  const openGooglePage = async () => {
    const openedUrl = launcher.app.evaluate(
      (electron) =>
        new Promise<string>((resolve) =>
          (electron as unknown as { recorded: NodeJS.EventEmitter }).recorded.once('opened', resolve),
        ),
    );
    await page.getByRole('button', { name: 'Continue with Google' }).click();
    await browserPage.goto(await openedUrl);
  };

  await page.getByPlaceholder('Email').pressSequentially('mia');
  await openGooglePage();
  await browserPage.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('dialog').getByText('Google sign-in was canceled.').waitFor();
  // The message has the keyboard focus, although the streamer has just typed an email address.
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await openGooglePage();
  await browserPage.getByLabel('E-mail').fill('mia@example.com');
  await browserPage.getByRole('button', { name: 'Continue' }).click();
  await browserPage.getByRole('heading', { name: "You're all set" }).waitFor();
  expect(['8765', '8766']).not.toContain(new URL(browserPage.url()).port);
  await page.getByRole('button', { name: 'Continue with Google' }).waitFor({ state: 'detached' });
  const storedAccount = await page.evaluate(() => JSON.stringify(localStorage));
  expect(storedAccount).toContain('mia@example.com');
  for (const server of servers) server.close();
});
