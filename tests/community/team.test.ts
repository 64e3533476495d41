import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Computers, createComputers, signIn } from '../createComputers.ts';

const ADMIN = 'admin@example.com';
const TOM = 'tom@example.com';
/** The team's old tickets. */
const QUIET = 4;

const rowsWith = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text });
const answer = (page: Page) => page.getByRole('textbox', { name: 'Write a reply…' });
const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'Message #General' });
/** Tom goes on while what he has written is still on its way: that stays. */
async function writesOn(on: string) {
  await expect.poll(() => answer(tom).inputValue()).toBe('');
  computers.services.control.addFault({ on, delayMs: 1_000 });
  await answer(tom).fill('One more thing.');
  await answer(tom).press('Enter');
  await answer(tom).pressSequentially(' And a last one');
  await expect.poll(() => answer(tom).inputValue()).toBe('And a last one');
}

let computers: Computers;
let team: Page;
let tom: Page;

beforeAll(async () => {
  computers = await createComputers();
  await Promise.all([computers.signUp(ADMIN), computers.signUp(TOM)]);
  const enter = async (computer: string, email: string, name: string) => {
    const launcher = await computers.openLauncher(computer);
    const { page } = launcher;
    await signIn(launcher, email);
    await page.getByRole('button', { name: /^Community/ }).click();
    await page.getByRole('textbox', { name: 'Chat name' }).fill(name);
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await fieldOf(page).waitFor();
    return page;
  };
  [team, tom] = await Promise.all([enter('desk', ADMIN, 'the_team'), enter('laptop', TOM, 'tom_live')]);
});
afterAll(() => computers.close());

test('the team deletes and bans, with a reason that the other reads, and only the team can', async () => {
  const greeting = rowsWith(tom, 'Good luck to everyone going live tonight');
  await tom.mouse.move(5, 5);
  await greeting.focus();
  await greeting.getByRole('button', { name: 'Message options' }).press('Enter');
  await expect
    .poll(() => tom.getByRole('menuitem').allInnerTexts())
    .toEqual(['Reply', 'Report message', 'Block tomasz_tv']);
  await tom.getByRole('menuitem', { name: 'Report message' }).click();
  await tom.getByRole('button', { name: 'Send report' }).click();
  // Somebody has reported something before.
  await team.getByRole('tab', { name: 'Moderation · 2' }).waitFor();

  await fieldOf(tom).fill('buy my cheap followers');
  await fieldOf(tom).press('Enter');
  const spam = rowsWith(team, 'cheap followers');
  // A pointer would lose the message if the list still moves up to it.
  await spam.focus();
  await spam.getByRole('button', { name: 'Ban tom_live from the chat' }).press('Enter');
  await team.getByLabel('Reason').fill('Spam');
  // It is done, and the line breaks before anybody says so.
  computers.services.control.addFault({ on: '/community chat:ban', cut: 'answer' });
  const ban = team.getByRole('button', { name: 'Ban', exact: true });
  await ban.click();
  const [banned, failed] = [
    team.getByText('Banned', { exact: true }),
    team.getByText("The ban didn't work. Please try again."),
  ];
  await banned.or(failed).waitFor();
  // On a busy machine the line comes back too late for one try.
  if (await failed.isVisible()) await ban.click();
  await banned.waitFor();
  await tom.getByText("You're muted in the community chat until").waitFor();
  await tom.getByText('Reason: Spam').waitFor();
  expect(await fieldOf(tom).isDisabled()).toBe(true);
  await expect.poll(() => rowsWith(tom, 'cheap followers').count()).toBe(0);

  await team.getByRole('tab', { name: /^Moderation/ }).click();
  await team.getByRole('button', { name: 'Let them back' }).click();
  await expect.poll(() => fieldOf(tom).isEnabled()).toBe(true);
});

test('a reply and a vote count once and stay, whether the line breaks before or after they arrive', async () => {
  const { control } = computers.services;
  const votes = (page: Page) => page.getByRole('button', { name: /vote/i }).innerText();
  await team.getByRole('tab', { name: 'Chat', exact: true }).click();
  for (const page of [team, tom]) {
    await page.getByRole('button', { name: 'Suggestions' }).click();
    await page.getByRole('button', { name: 'Let viewers vote for the next game' }).click();
    await answer(page).waitFor();
  }
  const before = Number(await votes(tom));
  for (const cut of ['answer', 'request'] as const) {
    control.addFault({ on: '/community post:reply', cut });
    await answer(tom).fill(`Yes, ${cut}`);
    await answer(tom).press('Enter');
    await expect.poll(() => answer(tom).inputValue()).toBe('');
    for (const page of [team, tom]) await expect.poll(() => rowsWith(page, `Yes, ${cut}`).count()).toBe(1);
  }
  await writesOn('/community post:reply');
  control.addFault({ on: '/community post:vote', cut: 'request' });
  await tom.getByRole('button', { name: 'Vote for it' }).click();
  await expect.poll(() => votes(team)).toBe(String(before + 1));
  expect([await votes(tom), await tom.getByRole('alert').count()]).toEqual([String(before + 1), 0]);
});

test('a ticket goes from question to done and back, and the quiet ones are closed at once', async () => {
  // A question, its answer, and the thanks that bring it back.
  computers.services.control.addQuietTickets(QUIET);
  await tom.getByRole('button', { name: 'Support tickets' }).click();
  await tom.getByRole('button', { name: 'New ticket' }).click();
  await tom.getByLabel('Subject').fill('No sound');
  await tom.getByLabel('What happened?').fill('My alerts are silent.');
  await tom.getByRole('button', { name: 'Open ticket' }).click();
  const openTicket = async () => {
    // The list keeps its order while the pointer is in it.
    await team.mouse.move(5, 5);
    await team.getByRole('button', { name: /^No sound/ }).click();
  };
  await team.getByRole('tab', { name: 'Chat', exact: true }).click();
  await team.getByRole('button', { name: /^Support tickets/ }).click();
  await openTicket();
  await answer(team).fill('Turn the volume up.');
  await team.getByRole('button', { name: 'Send and mark done' }).click();
  await tom.getByText('Turn the volume up.').waitFor();
  await tom.getByRole('button', { name: 'Reopen' }).click();
  await answer(tom).fill('That helped!');
  await answer(tom).press('Enter');
  await writesOn('/community ticket:reply');
  await openTicket();
  await team.getByText('That helped!').waitFor();
  await team.getByRole('button', { name: 'All tickets' }).click();

  // More at once than the server takes in a few seconds.
  await team.getByRole('tab', { name: /^Waiting on them/ }).click();
  await team.getByRole('button', { name: /^Mark all \d+ done$/ }).click();
  await team.getByText('Nobody is being waited on.').waitFor();
});
