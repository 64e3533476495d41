import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GAME } from './createArrivals.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
let studio: Page;

beforeAll(async () => {
  evening = await startBusyEvening();
  studio = await openWindow('launch-studio', GAME);
  const library = studio.getByRole('complementary', { name: 'Library' });
  for (const widget of [/^Text .*Free text/, /^Spin Wheel/]) {
    await library.getByRole('button', { name: widget }).first().click();
  }
});
afterAll(() => evening.close());

async function openWindow(
  channel: 'launch-studio' | 'launch-gift-ui' | 'studio:open-overlay',
  gameId: string,
): Promise<Page> {
  const { app, page } = evening.launcher;
  const windowOpened = app.waitForEvent('window');
  await page.evaluate(([name, id]) => window.desktop?.ipc.send(name, { gameId: id }), [
    channel,
    gameId,
  ] as const);
  return windowOpened;
}
const findPageButtons = () => studio.getByRole('navigation').getByRole('button');
const openPage = (name: string) => findPageButtons().filter({ hasText: name }).click();
const clickButton = (name: string | RegExp) =>
  studio.getByRole('button', { name }).filter({ visible: true }).first().click();

test('on a busy evening, nothing disturbs the streamer on Studio’s pages', async () => {
  const faults: Record<string, string[]> = {};
  for (const button of await findPageButtons().all()) {
    await button.click();
    const pageFaults = await evening.findFaults(studio);
    if (pageFaults.length > 0) faults[await button.innerText()] = pageFaults;
  }
  expect(faults).toEqual({});
});

const DIALOGS: Readonly<Record<string, () => Promise<void>>> = {
  'a widget’s settings': async () => {
    await openPage('Overlay');
    await studio.locator('[data-element]').first().dispatchEvent('dblclick');
  },
  'the list of prizes': async () => {
    await openPage('Overlay');
    await studio.locator('[data-element]').last().dispatchEvent('dblclick');
  },
  'the ready-made action boards': async () => {
    await openPage('Overlay');
    await clickButton(/Gift layouts/);
  },
  'the gift picker': async () => {
    await openPage('Actions');
    await studio.getByRole('group').getByRole('button', { name: /c$/ }).first().click();
  },
  'the dialog for a new action': async () => {
    await openPage('Actions');
    await clickButton('New action');
  },
  'the list of sounds': async () => {
    await openPage('Sounds');
    await studio.getByRole('combobox').filter({ visible: true }).nth(1).click();
  },
};

test.for(Object.entries(DIALOGS))(
  'on a busy evening, nothing disturbs the streamer in %s',
  async ([, open]) => {
    await open();
    expect(await evening.findFaults(studio)).toEqual([]);
    await studio.keyboard.press('Escape');
  },
);

test('on a busy evening, nothing disturbs the streamer in a game’s gift window', async () => {
  // The real page belongs to the game.
  const userData = await evening.launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const folder = join(userData, 'games/wire-snip');
  mkdirSync(folder, { recursive: true });
  const gifts = Array.from({ length: 60 }, (_, index) => `<li><button>Gift ${index}</button></li>`).join('');
  writeFileSync(join(folder, 'inventory.html'), `<input><input type="range" max="100"><ul>${gifts}</ul>`);
  const giftWindow = await openWindow('launch-gift-ui', 'wire-snip');
  await giftWindow.getByRole('textbox').waitFor();
  expect(await evening.findFaults(giftWindow)).toEqual([]);
  await giftWindow.close();
});

test('on a busy evening, the capture window stays where the streamer has moved it, and keeps its page', async () => {
  const captureWindow = await openWindow('studio:open-overlay', GAME);
  await captureWindow.getByTitle('Sounds').waitFor({ state: 'attached' });
  const browserWindow = await evening.launcher.app.browserWindow(captureWindow);
  await browserWindow.evaluate((window) => window.setPosition(120, 80));
  const getState = async () => [
    await browserWindow.evaluate((window) => [...window.getPosition(), window.isFocused()]),
    await captureWindow.evaluate(() => performance.timeOrigin),
  ];
  const previousState = await getState();
  await evening.pass(3_000);
  expect(await getState()).toEqual(previousState);
});
