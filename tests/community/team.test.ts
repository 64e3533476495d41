import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openHome, signIn } from '../account/openHome.ts';

const ADMIN = 'admin@example.com';
const TOM = 'tom@example.com';

const rowsWith = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text });
const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'Message #General' });

test('the team deletes and bans, with a reason that the other reads, and only the team can', async () => {
  const home = await openHome();
  try {
    // Somebody has reported something before.
    await Promise.all([home.signUp(ADMIN), home.signUp(TOM)]);
    const [desk, laptop] = await Promise.all([home.open('desk'), home.open('laptop')]);
    const [team, tom] = [desk.page, laptop.page];
    for (const [launcher, email, name] of [
      [desk, ADMIN, 'the_team'],
      [laptop, TOM, 'tom_live'],
    ] as const) {
      const { page } = launcher;
      await signIn(launcher, email);
      await page.getByRole('button', { name: 'Community', exact: true }).click();
      await page.getByRole('textbox', { name: 'Chat name' }).fill(name);
      await page.getByRole('button', { name: 'Save', exact: true }).click();
      await fieldOf(page).waitFor();
    }
    const greeting = rowsWith(tom, 'Good luck to everyone going live tonight');
    await greeting.hover();
    await greeting.getByRole('button', { name: 'Message options' }).click();
    expect(await tom.getByRole('menuitem').allInnerTexts()).toEqual([
      'Reply',
      'Report message',
      'Block tomasz_tv',
    ]);
    await tom.getByRole('menuitem', { name: 'Report message' }).click();
    await tom.getByRole('button', { name: 'Send report' }).click();
    await team.getByRole('tab', { name: 'Moderation · 2' }).waitFor();

    await fieldOf(tom).fill('buy my cheap followers');
    await fieldOf(tom).press('Enter');
    const spam = rowsWith(team, 'cheap followers');
    await spam.hover();
    await spam.getByRole('button', { name: 'Ban tom_live from the chat' }).click();
    await team.getByLabel('Reason').fill('Spam');
    await team.getByRole('button', { name: 'Ban', exact: true }).click();
    await tom.getByText("You're muted in the community chat until").waitFor();
    await tom.getByText('Reason: Spam').waitFor();
    expect(await fieldOf(tom).isDisabled()).toBe(true);
    await expect.poll(() => rowsWith(tom, 'cheap followers').count()).toBe(0);

    await team.getByRole('tab', { name: /^Moderation/ }).click();
    await team.getByRole('button', { name: 'Let them back' }).click();
    await expect.poll(() => fieldOf(tom).isEnabled(), { timeout: 30_000 }).toBe(true);
  } finally {
    await home.close();
  }
});
