import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import { openPageWithoutDrawingAndSound } from '../browser.ts';
import {
  signInAndOpenStore,
  installGame,
  launchGame,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { openWidgetSettings } from './openStudio.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

const GAME = 'ollies-stack';
const GALAXY = 11046;
const ROSE = 5655;

async function openGame(openJourney: LauncherWithServices): Promise<Page> {
  const windowOpened = openJourney.launcher.app.waitForEvent('window');
  await launchGame(openJourney, GAME);
  const game = await windowOpened;
  // Wait until the game shows the height. It does so with its first frame, and can then receive events.
  await game.waitForFunction(() => document.getElementById('height')?.textContent);
  return game;
}

const clickButton = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click();

/**
 * Adds a coin flip that only the gift "Galaxy" starts. Both sides have the same prize, so the result doesn't
 * matter.
 */
async function addCoinFlip(studio: Page, mode: string) {
  await studio.getByRole('tab', { name: mode, exact: true }).click();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: 'Coin Flip' }).first().click();
  const dialog = await openWidgetSettings({ page: studio }, 'Coin Flip');
  await dialog.getByRole('button', { name: 'Any gift' }).click();
  const gifts = studio.getByRole('dialog', { name: 'Pick a gift' });
  await gifts.getByRole('textbox').fill('Galaxy');
  await gifts.getByRole('button', { name: 'Galaxy' }).first().click();
  for (const side of ['Prize 1', 'Prize 2']) {
    await dialog.getByRole('textbox', { name: side }).fill('<b>Boom</b>');
  }
  await dialog.getByRole('button', { name: 'Done' }).click();
  await dialog.waitFor({ state: 'detached' });
}

test('a gift starts the coin flip that the streamer has set up, both surfaces show the same result, and its action fires once', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false });
  const { launcher, page, services } = launcherWithServices;
  await signInAndOpenStore(launcherWithServices);
  await installGame(launcherWithServices, GAME);
  const windowOpened = launcher.app.waitForEvent('window');
  await page.getByRole('button', { name: 'Studio' }).first().click();
  const studio = await windowOpened;
  await studio.getByRole('combobox').click();
  await studio.getByRole('option', { name: "Ollie's Stack", exact: true }).click();

  await addCoinFlip(studio, 'Window');
  const captureOpens = launcher.app.waitForEvent('window');
  await clickButton(studio, 'Start overlay');
  const capture = await captureOpens;
  await addCoinFlip(studio, 'Link');
  await clickButton(studio, 'Start link');
  const webSource = await openPageWithoutDrawingAndSound({ viewport: { width: 800, height: 600 } });
  await webSource.goto(await studio.getByRole('textbox', { name: 'Web source' }).inputValue());
  const coinFrames = await Promise.all(
    [capture, webSource].map((surface) => findWidgetFrame(surface, 'coin_flip')),
  );

  /**
   * Waits for the result of a coin flip. Checks on each surface whether the widget shows that the game has
   * played the prize.
   */
  const expectToss = (viewer: string, { isPlayedInGame }: { isPlayedInGame: boolean }) =>
    Promise.all(
      coinFrames.map(async (coin) => {
        await coin.getByText(`${viewer} flipped`).waitFor();
        expect(await coin.locator('.plate').textContent()).toBe('<b>Boom</b>');
        const inGameLabel = coin.locator('.wk-ingame');
        if (isPlayedInGame) return inGameLabel.waitFor();
        // Give the launcher a second to reply. The widget still shows the result then.
        await coin.waitForTimeout(1000);
        expect(await inGameLabel.isVisible()).toBe(false);
      }),
    );
  await clickButton(studio, 'Live Connection and capture');
  await studio.getByPlaceholder('@username').fill('@practice');
  await studio.keyboard.press('Enter');
  await studio.getByRole('button', { name: '@practice TikTok Live' }).waitFor();
  services.testControls.actInRoom({ do: 'gift', gift: GALAXY, from: 'giulia_v' });
  await expectToss('@giulia_v', { isPlayedInGame: false });

  const game = await openGame(launcherWithServices);
  services.testControls.actInRoom({ do: 'gift', gift: ROSE, from: 'wei.wei' });
  services.testControls.actInRoom({ do: 'gift', gift: GALAXY, from: 'rui.pt' });
  await expectToss('@rui.pt', { isPlayedInGame: true });

  await studio.getByRole('button', { name: /^Overlay/ }).click();
  const coinSettings = await openWidgetSettings({ page: studio }, 'Coin Flip');
  await coinSettings.getByRole('button', { name: 'Test toss' }).click();
  await expectToss('@Zanderloop Studio', { isPlayedInGame: false });
  const countFiredActions = () =>
    window.received.filter(({ channel }) => channel === 'actions:test-fire').length;
  expect(await game.evaluate(countFiredActions)).toBe(1);
  await webSource.close();
});
