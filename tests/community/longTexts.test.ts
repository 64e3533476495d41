import { expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { startServicesForTestComputers, signIn } from '../startServicesForTestComputers.ts';
import { findPageFaults } from '../ui/findPageFaults.ts';

const ADMIN = 'admin@example.com';
const LONG_NAME = 'W'.repeat(80);

test('long names, words and messages fit into every part of the community', async () => {
  const computers = await startServicesForTestComputers();
  try {
    const { testControls } = computers.services;
    await computers.signUp(ADMIN);
    const launcher = await computers.openLauncher('pc');
    const { page } = launcher;
    await signIn(launcher, ADMIN);
    await page.getByRole('button', { name: /^Community/ }).click();
    await page.getByRole('textbox', { name: 'Chat name' }).fill('the_team');
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await page.getByRole('textbox', { name: 'Message #General' }).waitFor();
    await page.emulateMedia({ reducedMotion: 'reduce' });

    const messageId = testControls.postInCommunity(LONG_NAME, 'general', 'x'.repeat(1000));
    testControls.postInCommunity('שלום', 'general', 'שלום לכולם! <b>לא מודגש</b> @the_team', messageId);
    testControls.postInCommunity('mira_plays', 'general', '<img src=x onerror=alert(1)> & \u202Eabc');
    await page.getByText('<img src=x onerror=alert(1)>').waitFor();
    for (const reaction of ['like', 'love', 'haha', 'fire', 'party', 'wow'])
      testControls.reactInCommunity('kofi.plays', messageId, reaction);
    await page.evaluate(pseudoLocalizePage);
    // The message's menu must stay inside the window, even with a very long name.
    const longMessage = page.getByRole('article').filter({ hasText: 'xxx' }).first();
    await page.mouse.move(5, 5);
    await longMessage.focus();
    await longMessage.locator('[aria-haspopup=menu]').press('Enter');
    const isInWindow = await page.getByRole('menu').evaluate((menu) => {
      const { left, top, right, bottom } = menu.getBoundingClientRect();
      return left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight;
    });
    expect(isInWindow).toBe(true);
    await page.keyboard.press('Escape');
    const openTab = async (icon: number) => page.locator('main nav button').nth(icon).click();
    const tabIndexes = { chat: 1, suggestions: 7, tickets: 8 };
    for (const [name, tabIndex] of Object.entries(tabIndexes)) {
      await openTab(tabIndex);
      expect(await findPageFaults(page), name).toEqual({});
    }
    await page.getByRole('tab').nth(1).click();
    expect(await findPageFaults(page), 'moderation').toEqual({});
  } finally {
    await computers.close();
  }
});
