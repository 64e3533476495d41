import { afterAll, beforeAll, expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { lookAt } from '../ui/lookAt.ts';
import { textFaults } from '../ui/textFaults.ts';
import { returnToWindow, createComputers, signIn, type Computers } from '../createComputers.ts';

let computers: Computers;
beforeAll(async () => void (computers = await createComputers()));
afterAll(() => computers.close());

test('the door, the account and what stands around every page have room for long words, and can be read under every theme', async () => {
  const name = 'a-streamer-with-an-uncommonly-long-name@example.com';
  await computers.signUp(name);
  const launcher = await computers.openLauncher('desk');
  const { page } = launcher;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.evaluate(pseudoLocalizePage);
  const faults: Record<string, unknown> = { 'sign-in': await lookAt(page) };
  await page.reload();
  await signIn(launcher, name);
  await page.getByRole('navigation').waitFor();
  await page.evaluate(pseudoLocalizePage);

  const menu = page.locator('header button[popovertarget]').last();
  await menu.click();
  await page.locator('[data-closes]').first().click();
  faults.profile = await lookAt(page);
  await menu.click();
  faults['account menu'] = await lookAt(page);
  await page.keyboard.press('Escape');

  const { pay, sendGiftBox } = computers.services.control;
  for (const item of ['name:ember', 'title:gift-magnet', 'frame:flame', 'theme:plum']) pay(name, { item });
  await returnToWindow(page);
  await page.getByTitle('Your Zanderloop tokens').click();
  const tabs = page.locator('main:visible [role=tab]');
  await tabs.last().click();
  faults['my items'] = await lookAt(page);
  await tabs.first().click();
  faults.shop = await lookAt(page);
  sendGiftBox(name, {
    rewards: [
      { kind: 'tokens', amount: 2500 },
      { kind: 'item', id: 'skin:gold' },
    ],
  });
  await returnToWindow(page);
  await page.locator('[data-gift-fab]').click();
  const dialog = '[aria-modal]';
  await page.setViewportSize({ width: 1100, height: 700 });
  faults.gift = await textFaults(page, dialog);
  await page.locator('[data-gift-open]').click();
  await page.locator('[data-gift-phase=open]').waitFor();
  faults['open gift'] = await textFaults(page, dialog);
  expect(
    Object.fromEntries(Object.entries(faults).filter(([, found]) => Object.keys(found as object).length > 0)),
  ).toEqual({});
});
