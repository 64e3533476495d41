import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { RUNS_IN_REAL_ELECTRON } from '../desktop/openApp.ts';
import {
  connectToGamePage,
  startLauncherWithServices,
  signInAsStreamer,
} from '../startLauncherWithServices.ts';
import { findPageFaults } from '../ui/findPageFaults.ts';

const clickButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('the welcome dialog, lessons and tour lead a new streamer from the first start to a running stream', async ({
  skip,
}) => {
  skip(RUNS_IN_REAL_ELECTRON, 'Electron itself can’t simulate a screen of this size.');
  // Use a laptop's small screen: there, the tour's panel may cover the button that it explains. The streamer
  // must still be able to finish the tour.
  const launcherWithServices = await startLauncherWithServices({
    isPackaged: true,
    env: { ZANDERLOOP_SCREEN: '1200x712' },
  });
  try {
    const { page, services, launcher } = launcherWithServices;
    await page.evaluate(() => localStorage.removeItem('zl-welcome-done'));
    await signInAsStreamer(launcherWithServices);

    // Click beside the dialog and double-click its button. Neither may skip a step.
    const welcome = page.getByRole('dialog');
    for (const title of ['Welcome to Zanderloop!', "What you'll need", 'How often will you stream?']) {
      await welcome.and(page.getByLabel(title)).waitFor();
      await page.mouse.click(5, 400);
      await welcome.getByRole('button', { name: 'Next' }).dblclick();
    }
    await welcome.getByRole('button', { name: 'Open lessons' }).press('Enter');

    // Each of the first steps leads to a lesson.
    await clickButton(page, 'Home');
    const firstSteps = page.getByRole('region', { name: 'First steps' });
    await firstSteps.getByText('1 of 6 done').waitFor();
    await firstSteps.getByRole('button', { name: 'Build an overlay' }).click();
    await clickButton(page, 'Mark as done');
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: 'Build your first overlay Done' }).waitFor();

    await page.getByRole('button', { name: 'Set up your stream with the tour' }).click();
    await clickButton(page, 'Start the tour');
    await clickButton(page, 'Kite Loop');
    await clickButton(page, 'Start the tour');
    const tour = page.getByRole('region', { name: 'Set up Kite Loop' });
    // The second click must not press the next step's button or select text.
    const clickStep = (step: string) => tour.getByRole('button', { name: `Show me — ${step}` }).dblclick();
    await clickButton(page, 'Download — Kite Loop');
    await tour.getByText('1 of 6 done').waitFor();
    await clickButton(page, 'Home');
    expect(await firstSteps.count()).toBe(0);
    await clickStep('Open Kite Loop');
    await page.getByRole('button', { name: 'Open game — Kite Loop' }).dblclick();
    await tour.getByText('2 of 6 done').waitFor();

    const windowOpened = launcher.app.waitForEvent('window');
    await clickStep('Choose what your gifts do');
    const studio = await windowOpened;
    await studio.getByRole('button', { name: 'Test' }).first().waitFor();
    await clickStep('Show viewers what each gift does');
    await studio.getByRole('dialog', { name: 'Gift layouts' }).waitFor();
    await clickStep('Add the game window to TikTok LIVE Studio');
    await page.getByRole('dialog', { name: 'Show the game on your stream' }).waitFor();
    await page.keyboard.press('Escape');
    await clickStep('Go live and connect your LIVE in Studio');
    await tour.getByText('All set. Go live!').waitFor();
    expect(await page.evaluate(() => getSelection()?.toString())).toBe('');
    services.testControls.actInRoom({ do: 'start' });
    await studio.getByLabel('Your TikTok username').fill('mia.plays');
    await clickButton(studio, 'Connect');
    await studio.getByText('Gifts are coming in.').waitFor();
    const { browser, game } = await connectToGamePage(launcherWithServices, 'kite-loop');
    services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'leonthefox' });
    await game.waitForFunction(() => window.played.length > 0);
    await browser.close();

    await tour.waitFor({ state: 'detached' });
    await clickButton(page, 'Learn');
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.evaluate(pseudoLocalizePage);
    expect(await findPageFaults(page)).toEqual({});
  } finally {
    await launcherWithServices.close();
  }
});
