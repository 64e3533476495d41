/*
 * Opens dialogs and menus of the launcher one after another, and expects the evening's search for
 * faults to come back empty in each. The table pairs a name with the steps that open the dialog,
 * and one test body handles all entries. The cases share one evening and one page, so each starts
 * from whatever the one before it has left on the screen.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
let page: Page;
beforeAll(async () => {
  evening = await startBusyEvening();
  ({ page } = evening.launcher);
});
afterAll(() => evening.close());

/**
 * Playwright applies "exact" to string names only and ignores it for a regular expression. Taking
 * the first match avoids its error when several buttons fit.
 */
const click = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
const openChannel = async (name: string) => {
  await page.getByRole('navigation').first().getByRole('button', { name: /^Community/ }).click();
  await page.getByRole('tab', { name: 'Chat', exact: true }).click();
  // Matches the beginning only, so a button whose name continues after the channel's name is found
  // too. The name goes into the pattern unescaped and must not contain special characters.
  await page.getByRole('main').getByRole('button', { name: new RegExp(`^${name}`) }).click();
};

const DIALOGS: [name: string, open: () => Promise<unknown>][] = [
  ['command palette', () => page.keyboard.press('Control+K')],
  ['notifications', () => click('Notifications')],
  ['account menu', () => click('Profile')],
  ['people in the channel', async () => { await openChannel('General'); await click('People in this channel right now'); }],
  ['message menu', async () => {
    await openChannel('General');
    const message = page.getByRole('article').last();
    await message.focus();
    await message.getByRole('button', { name: 'Message options' }).press('Enter');
  }],
  ['chat name', async () => { await openChannel('General'); await page.getByRole('main').getByRole('button', { name: /name/i }).first().click(); }],
  ['new suggestion', async () => { await openChannel('Suggestions'); await page.getByRole('main').getByRole('button', { name: /^New/ }).first().click(); }],
  ['suggestion', async () => { await openChannel('Suggestions'); await click('Let viewers vote for the next game'); }],
  ['new ticket', async () => { await openChannel('Support tickets'); await click('New ticket'); }],
  ['ticket', async () => { await openChannel('Support tickets'); await page.getByRole('main').getByRole('tab', { name: /^Waiting/ }).click(); await page.getByRole('main').getByRole('listitem').getByRole('button').first().click(); }],
  ['game page', async () => { await click('Games'); await page.getByRole('main').getByRole('button', { name: /^Pixie Climb/ }).first().click(); }],
  ['lesson', async () => { await click('Learn'); await page.getByRole('main').getByRole('button').first().click(); }],
  ['language', async () => { await click('Settings'); await page.getByRole('main').getByRole('combobox').first().click(); }],
];

test.for(DIALOGS)('dialog %s', async ([name, open]) => {
  await open();
  const t = Date.now();
  const faults = await evening.findFaults(page);
  console.log(name, Date.now() - t, faults);
  if (process.env.ZANDERLOOP_DRAW === 'little') await page.screenshot({ path: `/tmp/shots/d-${name}.png` });
  // Comes before the assertion, so that the key is pressed even when faults were found, and the
  // next case does not start behind this dialog.
  await page.keyboard.press('Escape');
  expect(faults).toEqual([]);
});
