import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GAME } from './createArrivals.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
let studio: Page;
beforeAll(async () => {
  evening = await startBusyEvening();
  const { app, page } = evening.launcher;
  const windowOpened = app.waitForEvent('window');
  await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), GAME);
  studio = await windowOpened;
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: /^Text .*Free text/ }).first().click();
  await studio.locator('[data-element]').waitFor();
});
afterAll(() => evening.close());

const openPage = (name: string) => studio.getByRole('navigation').getByRole('button', { name: new RegExp(`^${name}`) }).click();
const click = (name: string | RegExp) => studio.getByRole('button', { name }).filter({ visible: true }).first().click();

const PLACES: [string, () => Promise<unknown>][] = [
  ['Overlay', () => openPage('Overlay')],
  ['Actions', () => openPage('Actions')],
  ['Sounds', () => openPage('Sounds')],
  ['Live', () => openPage('Live')],
  ['Puddle', () => openPage('Puddle')],
  ['widget settings', async () => { await openPage('Overlay'); await studio.locator('[data-element]').first().dblclick(); }],
  ['gift layouts', async () => { await openPage('Overlay'); await click(/Gift layouts/i); }],
  ['gift picker', async () => { await openPage('Actions'); await studio.getByRole('group').getByRole('button', { name: /c$/ }).first().click(); }],
  ['new action', async () => { await openPage('Actions'); await click('New action'); }],
  ['sound', async () => { await openPage('Sounds'); await studio.getByRole('combobox').filter({ visible: true }).nth(1).click(); }],
];

test.for(PLACES)('studio %s', async ([name, open]) => {
  await evening.sendGameRuns();
  await open();
  const t = Date.now();
  const faults = await evening.findFaults(studio);
  console.log(name, Date.now() - t, faults);
  if (process.env.ZANDERLOOP_DRAW === 'little') await studio.screenshot({ path: `/tmp/shots/s-${name}.png` });
  await studio.keyboard.press('Escape');
  expect(faults).toEqual([]);
});
