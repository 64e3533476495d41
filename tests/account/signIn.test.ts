/*
 * These tests sign accounts in and out in launchers opened on named test computers, with services
 * started anew for each test. Opening the same computer again continues with what the earlier
 * launcher stored there, while another name stands for a separate device. Faults on the token path
 * or on all paths imitate a lost network, and they last until `clearFaults`, so each test clears
 * them before the step that must succeed.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  startServicesForTestComputers,
  PASSWORD,
  signIn,
  signOut,
  type TestComputers,
} from '../startServicesForTestComputers.ts';

let computers: TestComputers;
// `void` drops the assigned value, since Vitest would treat a function returned from `beforeEach`
// as a cleanup.
beforeEach(async () => void (computers = await startServicesForTestComputers()));
afterEach(() => computers.close());

test('the launcher keeps the language of its first start, even if the system’s language changes', async () => {
  // The first entry of the list decides: the heading is Portuguese, not English.
  const firstLauncher = await computers.openLauncher('pc', 'pt-BR,en-US');
  expect(await firstLauncher.page.locator('h1').textContent()).toBe('Entre no Zanderloop');
  await firstLauncher.close();
  const { page } = await computers.openLauncher('pc', 'fr-FR');
  // This proves that the system language really changed. Otherwise the next check would pass
  // without testing anything.
  expect(await page.evaluate(() => navigator.language)).toBe('fr-FR');
  expect(await page.locator('h1').textContent()).toBe('Entre no Zanderloop');
});

test('a failed sign-in shows the reason and keeps the input', async () => {
  await computers.signUp('mia@example.com');
  const pc = await computers.openLauncher('pc');
  const { page } = pc;
  // The order counts: the network fault stays active after its function has run, so a wrong
  // password tried later would not get its own message. The expected messages below follow the
  // same order.
  const failures = {
    'wrong password': () => signIn(pc, 'mia@example.com', 'not-this-one'),
    'no network': () => {
      computers.services.testControls.addFault({ on: 'POST /auth/v1/token', times: 99, cut: 'request' });
      return signIn(pc, 'mia@example.com');
    },
  };
  const messages: (string | null)[] = [];
  for (const causeFailure of Object.values(failures)) {
    await causeFailure();
    messages.push(await page.getByRole('dialog').getByRole('paragraph').textContent());
    // Enter closes the message, so that the next attempt can reach the form.
    await page.keyboard.press('Enter');
  }
  expect(messages).toEqual([
    "That email and password don't match.",
    expect.stringContaining('Check your internet connection'),
  ]);
  computers.services.testControls.clearFaults();

  // If the message arrives while the streamer is already correcting the password, it must not get the letters.
  let sendResponse = () => {};
  // The promise runs its callback at once, so `sendResponse` already holds the real resolver when
  // the route below is set up.
  const responseRequested = new Promise<void>((resolve) => (sendResponse = resolve));
  // Sign-in requests wait here until `sendResponse` is called. Later ones pass immediately,
  // because the promise stays resolved.
  await page.route('**/auth/v1/token*', (route) => responseRequested.then(() => route.continue()));
  await signIn(pc, 'mia@example.com', 'Rose-');
  const passwordField = page.getByPlaceholder('Password');
  await passwordField.press('End');
  // The field now holds "Rose-56", while the request with "Rose-" is still waiting.
  await page.keyboard.type('56');
  sendResponse();
  await page.getByRole('dialog').waitFor();
  // The message is open now, yet the typing goes on. The space at the end matters most: it would
  // press a focused button and close the message. The field must end up as "Rose-" + "56" + "55!
  // ".
  await page.keyboard.type('55! ');
  expect(await passwordField.inputValue()).toBe('Rose-5655! ');
  // Removes the space again, which leaves the password that the last sign-in needs.
  await page.keyboard.press('Backspace');
  expect(await page.getByPlaceholder('Email').inputValue()).toBe('mia@example.com');
  // Enter sends the corrected password.
  await page.keyboard.press('Enter');
  await page.getByRole('navigation').waitFor();
});

test('the next account on the same computer sees nothing of the previous one, even if that one logged out offline', async () => {
  for (const name of ['mia', 'leo']) await computers.signUp(`${name}@example.com`);
  // With such short-lived tokens, every request needs a refresh first, even logging out.
  computers.services.testControls.setTokenLifetime(30);
  const pc = await computers.openLauncher('pc');
  const { page } = pc;
  await signIn(pc, 'mia@example.com');
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'View profile' }).click();
  await page.getByLabel('Display name').fill('Mia plays');
  // The username is entered in two forms, as a handle and as a link to the profile, and both must
  // be reduced to the handle. Waiting for each result keeps the two lookups apart.
  await page.getByLabel('TikTok username').fill('@mia.plays');
  await page.getByText('@mia.plays linked', { exact: true }).waitFor();
  await page.getByLabel('TikTok username').fill('https://www.tiktok.com/@mia_live');
  await page.getByText('@mia_live linked', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'Save changes' }).click();
  await page.getByText('Profile saved').waitFor();
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByRole('dialog').getByText('Mia plays').waitFor();
  await page.keyboard.press('Escape');
  // Reads both switches from the desktop side rather than from the page's controls, so the result
  // doesn't depend on which page is open.
  const readSwitches = () =>
    page.evaluate(async () => [
      (await window.api?.puddle.get())?.prefs.on,
      (await window.api?.mcpGetState())?.enabled,
    ]);
  await page.evaluate(async () => {
    await window.api?.puddle.set({ on: true });
    await window.api?.mcpSetEnabled(true);
  });

  // Every request fails during the sign-out, so the launcher must remove the account's data
  // without help from the service.
  computers.services.testControls.addFault({ on: '*', times: 1e6, cut: 'request' });
  await signOut(pc);
  computers.services.testControls.clearFaults();
  // After signing out, the co-host and the MCP server stay on: the same streamer may sign in again during the
  // stream.
  expect(await readSwitches()).toEqual([true, true]);
  await signIn(pc, 'leo@example.com');
  await page.getByRole('navigation').waitFor();
  // Polls because the switches may be turned off a little after the navigation appears.
  await expect.poll(readSwitches).toEqual([false, false]);
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'View profile' }).click();
  // Reading all text boxes in order also fixes their number: a fourth field, or a value left from
  // the other account, fails the comparison.
  const fields = page.getByRole('main').getByRole('textbox');
  expect(
    await fields.evaluateAll((elements) => elements.map((field) => (field as HTMLInputElement).value)),
  ).toEqual(['leo', '', '']);
  // Ignoring case covers the display name "Mia plays", the handle and the email address alike.
  // `textContent` includes hidden text, too.
  expect(await page.locator('body').textContent()).not.toMatch(/mia/i);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/mia/i);
});

test('a new streamer can use the store at once, and logging out on one computer doesn’t log out the others', async () => {
  const pc = await computers.openLauncher('pc');
  const { page } = pc;
  // A double click must not press "Sign in", which appears in the same position.
  await page.getByText('No account yet? Sign up').dblclick();
  await page.getByPlaceholder('Email').fill('new@example.com');
  // The second password has only 40 letters, but takes 80 bytes in UTF-8, because each Cyrillic
  // letter needs two.
  const refusals = {
    rose: 'This password is too easy to guess.',
    ['роза'.repeat(10)]: 'This password is too long.',
  };
  for (const [password, refusal] of Object.entries(refusals)) {
    await page.getByPlaceholder('Password').fill(password);
    await page.getByRole('button', { name: 'Create account' }).click();
    await page.getByText(refusal).waitFor();
    await page.keyboard.press('Enter');
  }
  await page.getByPlaceholder('Password').fill(PASSWORD);
  // The account is created, but signing in fails. The streamer must not be told to wait for a confirmation
  // email.
  computers.services.testControls.addFault({ on: 'POST /auth/v1/token', times: 99, cut: 'request' });
  await page.getByRole('button', { name: 'Create account' }).click();
  await page.getByText('Check your internet connection').waitFor();
  computers.services.testControls.clearFaults();
  await page.keyboard.press('Enter');
  // The account exists since the previous attempt, so pressing "Create account" again must sign
  // the streamer in instead of failing.
  await page.getByRole('button', { name: 'Create account' }).click();
  await page.getByRole('navigation').waitFor();
  const laptop = await computers.openLauncher('laptop');
  await signIn(laptop, 'new@example.com');
  await laptop.page.getByRole('navigation').waitFor();
  await signOut(pc);
  // Wait until the sign-out is complete, otherwise the laptop's token could be checked too early.
  await page.getByRole('heading', { name: 'Sign in to Zanderloop' }).waitFor();
  // Asks the accounts service directly, because the laptop's open page alone wouldn't prove that
  // its token is still accepted.
  const tokenStatus = await laptop.page.evaluate(async () => {
    // Only the end of the storage key is matched, so the test doesn't depend on what stands before
    // it.
    const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token')) ?? '';
    const { access_token: token } = JSON.parse(localStorage.getItem(key) ?? '{}') as { access_token: string };
    const { accountsUrl, accountsKey } = window.desktop!.services;
    const response = await fetch(`${accountsUrl}/auth/v1/user`, {
      headers: { apikey: accountsKey, authorization: `Bearer ${token}` },
    });
    return response.status;
  });
  expect(tokenStatus).toBe(200);
});
