import { afterAll, beforeAll, expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { findPageFaults } from '../ui/findPageFaults.ts';
import { findTextLayoutFaults } from '../ui/findTextLayoutFaults.ts';
import {
  simulateReturnAfterTwoMinutes,
  startServicesForTestComputers,
  signIn,
  type TestComputers,
} from '../startServicesForTestComputers.ts';

let computers: TestComputers;
beforeAll(async () => void (computers = await startServicesForTestComputers()));
afterAll(() => computers.close());

test('the sign-in page, the account’s dialogs and the shop have room for long texts and are readable with every theme', async () => {
  const email = 'a-streamer-with-an-uncommonly-long-name@example.com';
  await computers.signUp(email);
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.evaluate(pseudoLocalizePage);
  const faults: Record<string, unknown> = { 'sign-in': await findPageFaults(page) };
  await page.reload();
  await signIn(launcher, email);
  await page.getByRole('navigation').waitFor();
  await page.evaluate(pseudoLocalizePage);

  const menu = page.locator('header button[popovertarget]').last();
  await menu.click();
  await page.locator('[data-closes]').first().click();
  faults.profile = await findPageFaults(page);
  await menu.click();
  faults['account menu'] = await findPageFaults(page);
  await page.keyboard.press('Escape');

  const { pay, sendGiftBox } = computers.services.testControls;
  for (const item of ['name:ember', 'title:gift-magnet', 'frame:flame', 'theme:plum']) pay(email, { item });
  await simulateReturnAfterTwoMinutes(page);
  await page.getByTitle('Your Zanderloop tokens').click();
  const tabs = page.locator('main:visible [role=tab]');
  await tabs.last().click();
  faults['my items'] = await findPageFaults(page);
  await tabs.first().click();
  faults.shop = await findPageFaults(page);
  sendGiftBox(email, {
    rewards: [
      { kind: 'tokens', amount: 2500 },
      { kind: 'item', id: 'skin:gold' },
    ],
  });
  await simulateReturnAfterTwoMinutes(page);
  await page.locator('[data-gift-fab]').click();
  const dialog = '[aria-modal]';
  await page.setViewportSize({ width: 1100, height: 700 });
  faults.gift = await findTextLayoutFaults(page, dialog);
  await page.locator('[data-gift-open]').click();
  await page.locator('[data-gift-phase=open]').waitFor();
  faults['open gift'] = await findTextLayoutFaults(page, dialog);
  expect(
    Object.fromEntries(
      Object.entries(faults).filter(([, pageFaults]) => Object.keys(pageFaults as object).length > 0),
    ),
  ).toEqual({});
});
