import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { startServicesForTestComputers, signIn } from '../startServicesForTestComputers.ts';

const TEAM_EMAIL = 'admin@example.com';

test('a button that is disabled while the connection is lost gets the keyboard focus back', async () => {
  const computers = await startServicesForTestComputers();
  try {
    const { testControls } = computers.services;
    await computers.signUp(TEAM_EMAIL);
    const launcher = await computers.openLauncher('pc');
    const { page } = launcher;
    await signIn(launcher, TEAM_EMAIL);
    const hasFocus = (button: Locator) => button.evaluate((element) => element === document.activeElement);
    const expectFocusAfterReconnect = async (button: Locator) => {
      // The button may still be disabled while its list is being loaded.
      await expect.poll(() => button.isEnabled()).toBe(true);
      await button.focus();
      testControls.closeCommunity({ code: 'unavailable', retryInMs: 100 });
      await expect.poll(() => button.isDisabled()).toBe(true);
      await expect.poll(() => hasFocus(button)).toBe(false);
      testControls.openCommunity();
      await expect.poll(() => hasFocus(button)).toBe(true);
    };

    await page.getByRole('button', { name: /^Community/ }).click();
    await page.getByRole('textbox', { name: 'Chat name' }).fill('the_team');
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await page.getByRole('textbox', { name: 'Message #General' }).waitFor();
    await page.getByRole('button', { name: 'Suggestions' }).click();
    await expectFocusAfterReconnect(page.getByRole('button', { name: 'New suggestion' }));
    await page.getByRole('tab', { name: 'Moderation' }).click();
    await expectFocusAfterReconnect(page.getByRole('main').getByRole('button', { name: 'Refresh' }).first());
  } finally {
    await computers.close();
  }
});
