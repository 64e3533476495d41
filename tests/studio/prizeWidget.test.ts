import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import { openUnseen } from '../browser.ts';
import { signInAndOpenStore, installGame, launchGame, startJourney, type Journey } from '../startJourney.ts';
import { frameOf } from './frameOf.ts';
import { openSettings } from './openStudio.ts';

let journey: Journey | undefined;
afterEach(async () => {
  await journey?.close();
  journey = undefined;
});

const GAME = 'ollies-stack';
const GALAXY = 11046;
const ROSE = 5655;

async function openGame(open: Journey): Promise<Page> {
  const opened = open.launcher.app.waitForEvent('window');
  await launchGame(open, GAME);
  const game = await opened;
  // Its buttons are there before it listens; with its first frame it does.
  await game.waitForFunction(() => document.getElementById('height')?.textContent);
  return game;
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

/** A coin that only a Galaxy tosses: both sides win the same, whichever it shows. */
async function addCoin(studio: Page, mode: string) {
  await studio.getByRole('tab', { name: mode, exact: true }).click();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: 'Coin Flip' }).first().click();
  const dialog = await openSettings({ page: studio }, 'Coin Flip');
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

test('a gift tosses the coin that the streamer has set up, alike on both surfaces, and the game hears of it once', async () => {
  journey = await startJourney({ isPackaged: false });
  const { launcher, page, services } = journey;
  await signInAndOpenStore(journey);
  await installGame(journey, GAME);
  const opened = launcher.app.waitForEvent('window');
  await page.getByRole('button', { name: 'Studio' }).first().click();
  const studio = await opened;
  await studio.getByRole('combobox').click();
  await studio.getByRole('option', { name: "Ollie's Stack", exact: true }).click();

  await addCoin(studio, 'Window');
  const captured = launcher.app.waitForEvent('window');
  await press(studio, 'Start overlay');
  const capture = await captured;
  await addCoin(studio, 'Link');
  await press(studio, 'Start link');
  const source = await openUnseen({ viewport: { width: 800, height: 600 } });
  await source.goto(await studio.getByRole('textbox', { name: 'Web source' }).inputValue());
  const coins = await Promise.all([capture, source].map((surface) => frameOf(surface, 'coin_flip')));

  /** Waits for a toss, and answers whether it lit its chip on each surface. */
  const seeToss = (who: string) =>
    Promise.all(
      coins.map(async (coin) => {
        await coin.getByText(`${who} flipped`).waitFor();
        expect(await coin.locator('.plate').textContent()).toBe('<b>Boom</b>');
        // The launcher has answered by now, and the plate stays for longer.
        await coin.waitForTimeout(1000);
        return coin.locator('.wk-ingame').isVisible();
      }),
    );
  await press(studio, 'Live Connection and capture');
  await studio.getByPlaceholder('@username').fill('@practice');
  await studio.keyboard.press('Enter');
  await studio.getByRole('button', { name: '@practice TikTok Live' }).waitFor();
  services.control.actInRoom({ do: 'gift', gift: GALAXY, from: 'giulia_v' });
  expect(await seeToss('@giulia_v')).toEqual([false, false]);

  const game = await openGame(journey);
  services.control.actInRoom({ do: 'gift', gift: ROSE, from: 'wei.wei' });
  services.control.actInRoom({ do: 'gift', gift: GALAXY, from: 'rui.pt' });
  expect(await seeToss('@rui.pt')).toEqual([true, true]);

  await studio.getByRole('button', { name: /^Overlay/ }).click();
  const coin = await openSettings({ page: studio }, 'Coin Flip');
  await coin.getByRole('button', { name: 'Test toss' }).click();
  expect(await seeToss('@Zanderloop Studio')).toEqual([false, false]);
  const fired = () => window.received.filter(({ channel }) => channel === 'actions:test-fire').length;
  expect(await game.evaluate(fired)).toBe(1);
  await source.close();
});
