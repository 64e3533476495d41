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

const clickButton = (name: string | RegExp) => page.getByRole('button', { name }).first().click();
const clickInPage = (name: string | RegExp) =>
  page.getByRole('main').getByRole('button', { name }).first().click();
async function openChannel(name: string) {
  await clickButton(/^Community/);
  await clickInPage(new RegExp(`^${name}`));
}

/** Dialogs, menus and parts of pages that open on a click. */
const PLACES: Readonly<Record<string, () => Promise<void>>> = {
  'the command palette': () => page.keyboard.press('Control+K'),
  'the notifications': () => clickButton('Notifications'),
  'the account menu': () => clickButton('Profile'),
  'the people in a channel': async () => {
    await openChannel('General');
    // Use the keyboard: a hint of the coach may cover the button.
    await page.getByRole('button', { name: 'People in this channel' }).press('Enter');
  },
  'the menu of a message': async () => {
    await openChannel('General');
    const message = page.getByRole('article').last();
    await message.focus();
    await message.getByRole('button', { name: 'Message options' }).press('Enter');
  },
  'the dialog for the chat name': async () => {
    await openChannel('General');
    await clickButton('Change chat name');
  },
  'the suggestions': () => openChannel('Suggestions'),
  'the form for a suggestion': async () => {
    await openChannel('Suggestions');
    await clickInPage(/^New/);
  },
  'a suggestion': async () => {
    await openChannel('Suggestions');
    await clickInPage('Let viewers vote for the next game');
  },
  'the tickets': () => openChannel('Support tickets'),
  'the form for a ticket': async () => {
    await openChannel('Support tickets');
    await clickInPage('New ticket');
  },
  'a ticket': async () => {
    await openChannel('Support tickets');
    await page.getByRole('tab', { name: /^Waiting/ }).click();
    await clickInPage(/^(Number|Old question|An invoice)/);
  },
  'the page of a game': async () => {
    await clickButton('Games');
    await clickInPage(/^Pixie Climb/);
  },
  'a lesson': async () => {
    await clickButton('Learn');
    await clickInPage('');
  },
  'the list of languages': async () => {
    await clickButton('Settings');
    await page.getByRole('main').getByRole('combobox').first().click();
  },
};

test.for(Object.entries(PLACES))(
  'on a busy evening, nothing disturbs the streamer in %s',
  async ([, open]) => {
    // After a failed attempt, another place may still be open.
    await clickButton('Home');
    await open();
    expect(await evening.findFaults(page)).toEqual([]);
    await page.keyboard.press('Escape');
  },
);
