import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openBrowser } from '../browser.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { openWidgetSettings } from '../studio/openStudio.ts';
import { returnToWindow, type Computers, createComputers, signIn } from '../createComputers.ts';

const EMAIL = 'mia@example.com';

let computers: Computers;
beforeEach(async () => {
  computers = await createComputers();
  await computers.signUp(EMAIL);
});
afterEach(() => computers.close());

const shows = (page: Page, tokens: number) =>
  page.getByTitle('Your Zanderloop tokens').getByText(String(tokens), { exact: true }).waitFor();
const stageOf = (page: Page) =>
  page.evaluate(() => document.documentElement.style.getPropertyValue('--zl-stage'));
const PLUM = '17 11 20';

/** Whatever is asked of it is done, and nobody hears of it. */
const loseAnswers = (path: string) => {
  for (const method of ['POST', 'GET'])
    computers.services.control.addFault({ on: `${method} ${path}`, cut: 'answer', times: 99 });
};

test('a theme and a skin are paid once, whatever becomes of the answers, and show in the launcher and on stream', async () => {
  const { control } = computers.services;
  control.pay(EMAIL, { tokens: 450 });
  const launcher = await computers.openLauncher('desk');
  const { page, app } = launcher;
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: 'Shop', exact: true }).click();
  await page.getByRole('tab', { name: 'Themes' }).click();
  await shows(page, 500);

  const buy = (item: string) => page.getByRole('button', { name: `— ${item}` }).click();
  loseAnswers('/api/wallet');
  await buy('Plum');
  await page.getByText("That didn't work").waitFor();
  control.clearFaults();
  await buy('Plum');
  await page.getByRole('button', { name: 'Wear it — Plum' }).click();
  await shows(page, 350);
  expect(await stageOf(page)).toBe(PLUM);

  const opened = app.waitForEvent('window');
  await page.getByRole('button', { name: 'Studio Mode' }).click();
  const studio = await opened;
  await studio.getByRole('tab', { name: 'Link', exact: true }).click();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: 'Gift Leaderboard' }).first().click();
  expect(await stageOf(studio)).toBe(PLUM);
  await page.getByRole('tab', { name: 'Overlay skins' }).click();
  await buy('Gold Leaf');
  await shows(page, 50);
  await openWidgetSettings({ page: studio }, 'Gift Leaderboard');

  // Studio alone is told of it.
  control.pay(EMAIL, { tokens: 20 });
  await returnToWindow(studio);
  await page.getByText('Tokens: +20').waitFor();
  await shows(page, 70);

  await studio.getByRole('tab', { name: 'Gold Leaf' }).click();
  await studio.getByRole('button', { name: 'Done' }).click();
  await studio.getByRole('button', { name: 'Start link' }).first().click();
  const source = await (await openBrowser()).newPage();
  await source.goto(await studio.getByRole('textbox', { name: 'Web source' }).inputValue());
  const widget = await findWidgetFrame(source, 'skin=gold');
  expect(await widget.evaluate(() => document.documentElement.className)).toContain('wk-skin-gold');

  loseAnswers('/api/wallet');
  await page.reload();
  await page.getByRole('navigation').waitFor();
  expect(await stageOf(page)).toBe(PLUM);
});

test('three presents are opened with Enter alone: one whose answer is lost, one that has expired, one as it should be', async () => {
  const { control } = computers.services;
  const send = (amount: number) => control.sendGiftBox(EMAIL, { rewards: [{ kind: 'tokens', amount }] });
  const [, late] = [send(100), send(200), send(300)];
  const launcher = await computers.openLauncher('desk');
  const { page } = launcher;
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: '3 gifts for you' }).focus();
  control.expireGiftBox(late);

  const press = () => page.keyboard.press('Enter');
  const phase = (name: string) => page.locator(`[data-gift-phase=${name}]`).waitFor();
  await press();
  loseAnswers('/api/gift-boxes');
  await phase('closed');
  await press();
  await phase('error');
  control.clearFaults();
  await press();
  await phase('open');
  await page.getByText('Tokens: +100').waitFor();
  await shows(page, 150);

  await press();
  await phase('closed');
  await press();
  await phase('expired');
  await press();
  await page.getByRole('dialog', { name: 'Thank you' }).waitFor({ state: 'detached' });

  await press();
  await phase('closed');
  await press();
  await phase('open');
  await shows(page, 450);
  await press();
  await page.locator('[data-gift-phase]').waitFor({ state: 'detached' });
  expect(await page.locator('[data-gift-fab]').count()).toBe(0);
});
