import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { IN_ELECTRON } from '../desktop/openApp.ts';
import { connectToGamePage, startJourney, signInAsStreamer } from '../startJourney.ts';
import { lookAt } from '../ui/lookAt.ts';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('a newcomer gets from the first start to a game on the stream, led by nothing but the launcher', async ({
  skip,
}) => {
  skip(IN_ELECTRON, 'Only the host has a screen of any size.');
  // A laptop's window, where what the tour points to may lie under it
  const journey = await startJourney({ isPackaged: true, env: { ZANDERLOOP_SCREEN: '1200x712' } });
  try {
    const { page, services, launcher } = journey;
    await page.evaluate(() => localStorage.removeItem('zl-welcome-done'));
    await signInAsStreamer(journey);

    // In a hurry: beside the dialog, and twice on a button that leads elsewhere at each step.
    const welcome = page.getByRole('dialog');
    for (const title of ['Welcome to Zanderloop!', "What you'll need", 'How often will you stream?']) {
      await welcome.and(page.getByLabel(title)).waitFor();
      await page.mouse.click(5, 400);
      await welcome.getByRole('button', { name: 'Next' }).dblclick();
    }
    await welcome.getByRole('button', { name: 'Open lessons' }).press('Enter');

    // Each of the first steps has its lesson.
    await press(page, 'Home');
    const steps = page.getByRole('region', { name: 'First steps' });
    await steps.getByText('1 of 6 done').waitFor();
    await steps.getByRole('button', { name: 'Build an overlay' }).click();
    await press(page, 'Mark as done');
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: 'Build your first overlay Done' }).waitFor();

    await page.getByRole('button', { name: 'Set up your stream with the tour' }).click();
    await press(page, 'Start the tour');
    await press(page, 'Kite Loop');
    await press(page, 'Start the tour');
    const tour = page.getByRole('region', { name: 'Set up Kite Loop' });
    // The second click meets the next step's button, or a text that the first has opened.
    const show = (step: string) => tour.getByRole('button', { name: `Show me — ${step}` }).dblclick();
    await press(page, 'Download — Kite Loop');
    await tour.getByText('1 of 6 done').waitFor();
    await press(page, 'Home');
    expect(await steps.count()).toBe(0);
    await show('Open Kite Loop');
    await page.getByRole('button', { name: 'Open game — Kite Loop' }).dblclick();
    await tour.getByText('2 of 6 done').waitFor();

    const opened = launcher.app.waitForEvent('window');
    await show('Choose what your gifts do');
    const studio = await opened;
    await studio.getByRole('button', { name: 'Test' }).first().waitFor();
    await show('Show viewers what each gift does');
    await studio.getByRole('dialog', { name: 'Gift layouts' }).waitFor();
    await show('Add the game window to TikTok LIVE Studio');
    await page.getByRole('dialog', { name: 'Show the game on your stream' }).waitFor();
    await page.keyboard.press('Escape');
    await show('Go live and connect your LIVE in Studio');
    await tour.getByText('All set. Go live!').waitFor();
    expect(await page.evaluate(() => getSelection()?.toString())).toBe('');
    services.control.actInRoom({ do: 'start' });
    await studio.getByLabel('Your TikTok username').fill('mia.plays');
    await press(studio, 'Connect');
    await studio.getByText('Gifts are coming in.').waitFor();
    const { browser, game } = await connectToGamePage(journey, 'kite-loop');
    services.control.actInRoom({ do: 'gift', gift: 5655, from: 'leo' });
    await game.waitForFunction(() => window.played.length > 0);
    await browser.close();

    await tour.waitFor({ state: 'detached' });
    await press(page, 'Learn');
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.evaluate(pseudoLocalizePage);
    expect(await lookAt(page)).toEqual({});
  } finally {
    await journey.close();
  }
});
