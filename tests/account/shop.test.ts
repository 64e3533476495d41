/*
 * Both tests drive a real launcher window against services started anew for each test, and judge
 * purchases and gifts by the token balance shown. Faults set through `testControls` lose replies,
 * so a repeated click or key press must not be paid or credited twice. Each step builds on the
 * balance left by the step before, so changing one price or gift shifts the later expected
 * numbers.
 */
import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openBrowser } from '../browser.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { openWidgetSettings } from '../studio/openStudio.ts';
import {
  simulateReturnAfterTwoMinutes,
  type TestComputers,
  startServicesForTestComputers,
  signIn,
} from '../startServicesForTestComputers.ts';

const EMAIL = 'mia@example.com';

let computers: TestComputers;
beforeEach(async () => {
  computers = await startServicesForTestComputers();
  await computers.signUp(EMAIL);
});
afterEach(() => computers.close());

/**
 * The match is exact because "50" is also part of "350", so a looser search would accept the old
 * balance while the new one is still on its way.
 */
const waitForBalance = (page: Page, tokens: number) =>
  page.getByTitle('Your Zanderloop tokens').getByText(String(tokens), { exact: true }).waitFor();
const readStageColor = (page: Page) =>
  page.evaluate(() => document.documentElement.style.getPropertyValue('--zl-stage'));
const PLUM = '17 11 20';

/** Lets the service handle all requests to this path, but loses its replies. */
const loseReplies = (path: string) => {
  // With GET cut as well, the launcher can't learn the result by reading the path again. The
  // faults stay until `clearFaults`.
  for (const method of ['POST', 'GET'])
    computers.services.testControls.addFault({ on: `${method} ${path}`, cut: 'answer', times: 99 });
};

test('a theme and a skin are paid only once even if replies are lost, and appear in the launcher and on the stream', async () => {
  const { testControls } = computers.services;
  testControls.pay(EMAIL, { tokens: 450 });
  const launcher = await computers.openLauncher('pc');
  const { page, app } = launcher;
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: 'Shop', exact: true }).click();
  await page.getByRole('tab', { name: 'Themes' }).click();
  // 450 were paid in and 500 are shown, so a new account already holds 50 tokens.
  await waitForBalance(page, 500);

  // The name is matched as a part, so this finds the item's button whatever stands before the
  // dash.
  const clickItem = (item: string) => page.getByRole('button', { name: `— ${item}` }).click();
  loseReplies('/api/wallet');
  await clickItem('Plum');
  await page.getByText("That didn't work").waitFor();
  testControls.clearFaults();
  // The service has already handled the first purchase. This second click may only find that out:
  // 500 - 150 = 350, while paying again would leave 200.
  await clickItem('Plum');
  await page.getByRole('button', { name: 'Wear it — Plum' }).click();
  await waitForBalance(page, 350);
  expect(await readStageColor(page)).toBe(PLUM);

  // Start listening before the click, otherwise the window could open before anyone waits for it.
  const windowOpened = app.waitForEvent('window');
  await page.getByRole('button', { name: 'Studio Mode' }).click();
  const studio = await windowOpened;
  await studio.getByRole('tab', { name: 'Link', exact: true }).click();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: 'Gift Leaderboard' }).first().click();
  expect(await readStageColor(studio)).toBe(PLUM);
  await page.getByRole('tab', { name: 'Overlay skins' }).click();
  await clickItem('Gold Leaf');
  // Gold Leaf costs 300: 350 - 300 = 50.
  await waitForBalance(page, 50);
  await openWidgetSettings({ page: studio }, 'Gift Leaderboard');

  // The streamer returns to Studio's window, so only Studio fetches the new balance. The main window must
  // show it, too.
  testControls.pay(EMAIL, { tokens: 20 });
  await simulateReturnAfterTwoMinutes(studio);
  await page.getByText('Tokens: +20').waitFor();
  await waitForBalance(page, 70);

  await studio.getByRole('tab', { name: 'Gold Leaf' }).click();
  await studio.getByRole('button', { name: 'Done' }).click();
  await studio.getByRole('button', { name: 'Start link' }).first().click();
  const source = await (await openBrowser()).newPage();
  await source.goto(await studio.getByRole('textbox', { name: 'Web source' }).inputValue());
  const widget = await findWidgetFrame(source, 'skin=gold');
  expect(await widget.evaluate(() => document.documentElement.className)).toContain('wk-skin-gold');

  // No reply from the wallet reaches the reloaded page, so the theme must show without one.
  loseReplies('/api/wallet');
  await page.reload();
  await page.getByRole('navigation').waitFor();
  expect(await readStageColor(page)).toBe(PLUM);
});

test('three gift boxes can be opened with the Enter key, although one reply is lost and one box has expired', async () => {
  const { testControls } = computers.services;
  const sendBox = (amount: number) =>
    testControls.sendGiftBox(EMAIL, { rewards: [{ kind: 'tokens', amount }] });
  // The order matters: the boxes are opened as sent, and only the second one's return value is
  // kept, to let that box expire later.
  const [, expiringBox] = [sendBox(100), sendBox(200), sendBox(300)];
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: '3 gifts for you' }).focus();
  // The box expires only after the launcher has offered three gifts, so the streamer meets it
  // while opening them.
  testControls.expireGiftBox(expiringBox);

  // From here on nothing is clicked or focused by the test, so the launcher itself must keep the
  // focus where Enter works.
  const pressEnter = () => page.keyboard.press('Enter');
  const waitForPhase = (name: string) => page.locator(`[data-gift-phase=${name}]`).waitFor();
  await pressEnter();
  loseReplies('/api/gift-boxes');
  await waitForPhase('closed');
  await pressEnter();
  await waitForPhase('error');
  testControls.clearFaults();
  // This repeats the opening whose reply was lost. The balance must be 50 + 100 = 150, not 250.
  await pressEnter();
  await waitForPhase('open');
  await page.getByText('Tokens: +100').waitFor();
  await waitForBalance(page, 150);

  await pressEnter();
  await waitForPhase('closed');
  await pressEnter();
  await waitForPhase('expired');
  await pressEnter();
  await page.getByRole('dialog', { name: 'Thank you' }).waitFor({ state: 'detached' });

  await pressEnter();
  await waitForPhase('closed');
  await pressEnter();
  await waitForPhase('open');
  // 150 + 300 = 450: the expired 200 are not credited.
  await waitForBalance(page, 450);
  await pressEnter();
  await page.locator('[data-gift-phase]').waitFor({ state: 'detached' });
  // `count` doesn't wait, so it is read only after the last box has disappeared.
  expect(await page.locator('[data-gift-fab]').count()).toBe(0);
});
