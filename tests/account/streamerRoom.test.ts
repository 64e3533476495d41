/*
 * All tests here share one launcher, one account and one page, so they must run in order and each
 * must close its dialogs for the next. The tokens carry over as well: 150 at the start, 110 after
 * the first poster, 70 after the second. Faults delay, lose or refuse single replies to check that
 * the room shows the streamer's latest choice. The last test changes the page for good, by
 * switching off 3D graphics and altering its texts, and therefore has to stay last.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { findPageFaults } from '../ui/findPageFaults.ts';
import {
  type TestComputers,
  type OpenedLauncher,
  startServicesForTestComputers,
  signIn,
} from '../startServicesForTestComputers.ts';

const EMAIL = 'mia@example.com';

/**
 * Set once in `beforeAll` and then used by all tests. Reloading the page or leaving a dialog open
 * in one test affects those after it.
 */
let computers: TestComputers;
let launcher: OpenedLauncher;
let page: Page;
beforeAll(async () => {
  computers = await startServicesForTestComputers();
  await computers.signUp(EMAIL);
  computers.services.testControls.setFlag('rooms', true);
  computers.services.testControls.pay(EMAIL, { tokens: 100 });
  launcher = await computers.openLauncher('pc');
  ({ page } = launcher);
  // Without motion, drawing the room leaves more processor time for the test.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // Let the feature flags arrive late, as they mostly do: the home page is then already open.
  computers.services.testControls.addFault({ on: 'GET /api/launcher/status', delayMs: 1_000 });
  await signIn(launcher, EMAIL);
  await page.getByRole('navigation').waitFor();
});
afterAll(() => computers.close());

test('buying furniture needs one confirmation, is paid once even if the reply is lost, and can be undone in the room', async () => {
  const { testControls } = computers.services;
  await page.getByRole('button', { name: 'Customize' }).click();
  const editor = page.getByRole('dialog');
  // A button's name contains the item's state, such as "In your room" or "Buy for 40?", so finding
  // a button by name also checks that state.
  const findItem = (name: string) => editor.getByRole('button', { name });
  const selectPosition = (name: string) => editor.getByRole('tab', { name, exact: true }).click();
  const waitForBalance = (tokens: number) => editor.getByText(String(tokens), { exact: true }).waitFor();

  const tabs = editor.getByRole('tablist');
  // Measured before the tab changes, to be compared with the position afterwards.
  const tabBounds = await tabs.boundingBox();
  await selectPosition('Wall');
  // The tabs must not move, although the wall offers more items than the desk.
  expect(await tabs.boundingBox()).toEqual(tabBounds);
  await findItem('Arcade poster').dblclick();
  await findItem('Buy for 40?').waitFor();
  // Even a double click has only asked for confirmation: no request to pay may have left the
  // launcher yet.
  expect(testControls.listRequests('POST /api/wallet')).toEqual([]);
  // Wait until another click no longer counts as a double click.
  await page.waitForTimeout(500);
  // The service takes the payment, but the launcher doesn't hear of it. The balance must become
  // 150 - 40 = 110, while a second payment would make it 70.
  testControls.addFault({ on: 'POST /api/wallet', cut: 'answer' });
  await findItem('Buy for 40?').click();
  await findItem('Arcade poster In your room').waitFor();
  await waitForBalance(110);

  await selectPosition('Desk');
  await findItem('Gaming desk').click();
  await page.waitForTimeout(500);
  // The desk costs 120 and only 110 tokens are left, so the purchase fails and the simple desk
  // must be back in the room.
  await findItem('Buy for 120?').click();
  await editor.getByText('Not enough tokens yet').waitFor();
  await findItem('Simple desk In your room').waitFor();

  // The service refuses to remove the poster.
  await selectPosition('Wall');
  // The refusal comes with status 200, so the launcher must look at `ok` in the body. Going by the
  // status alone, it would leave the wall empty.
  testControls.addFault({ on: 'POST /api/room', status: 200, body: { ok: false, code: 'busy' } });
  await findItem('Empty').click();
  await editor.getByText("That didn't work").waitFor();
  await findItem('Arcade poster In your room').waitFor();
  await waitForBalance(110);
  await page.keyboard.press('Escape');
});

test('what the streamer clicks during a purchase isn’t undone when the purchase is complete', async () => {
  const { testControls } = computers.services;
  await page.getByRole('button', { name: 'Customize' }).click();
  const editor = page.getByRole('dialog');
  const findItem = (name: string) => editor.getByRole('button', { name });
  await editor.getByRole('tab', { name: 'Wall', exact: true }).click();
  await findItem('Puddle poster').click();
  await page.waitForTimeout(500);
  // The delay keeps the purchase unfinished while the next clicks are made.
  testControls.addFault({ on: 'POST /api/wallet', delayMs: 1_000 });
  await findItem('Buy for 40?').click();
  // Without `force`, Playwright would wait until no button is disabled. The streamer doesn't.
  await findItem('Empty').click({ force: true });
  await editor.getByRole('tab', { name: 'Plush', exact: true }).click();
  // Chicken isn't bought, only asked about. The question must still be open when the poster's
  // purchase is complete.
  await findItem('Chicken').click({ force: true });
  // 110 - 40 = 70 shows that the purchase is complete. Only from then on do the checks below mean
  // anything, as `count` and `getAttribute` don't wait for a later change.
  await editor.getByText('70', { exact: true }).waitFor();
  expect(await findItem('Buy for 60?').count()).toBe(1);
  await editor.getByRole('tab', { name: 'Wall', exact: true }).click();
  // "Yours" instead of "In your room": the poster is paid for, but the wall stays empty as chosen
  // during the purchase.
  await findItem('Puddle poster Yours').waitFor();
  expect(await findItem('Empty').getAttribute('aria-pressed')).toBe('true');
  // The last request counts, because it decides what the service keeps. If the finished purchase
  // had hung up the poster afterwards, the last item would not be `null`.
  expect(testControls.listRequests('POST /api/room').at(-1)?.body).toMatchObject({
    slot: 'wall',
    item: null,
  });
  await page.keyboard.press('Escape');
});

test('other streamers’ rooms can be found, visited, and liked once a day', async () => {
  const { testControls } = computers.services;
  // The first attempt to load the list fails, so that "Try again" has something to repair.
  testControls.addFault({ on: 'GET /api/rooms', status: 503 });
  await page.getByRole('button', { name: 'Visit rooms' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: '@mira_plays' }).click();
  const visitDialog = page.getByRole('dialog', { name: "@mira_plays's room" });
  await visitDialog.locator('[data-room=shown] canvas').waitFor();
  await visitDialog.getByText('318 likes').waitFor();
  await visitDialog.getByRole('button', { name: 'Like' }).click();
  await visitDialog.getByText('319 likes').waitFor();
  // `press` doesn't wait for the button to be enabled, as `click` would. The key therefore reaches
  // the button in any case, and must not send a second like.
  await visitDialog.getByRole('button', { name: 'Liked today' }).press('Enter');
  await page.keyboard.press('Escape');
  await visitDialog.waitFor({ state: 'detached' });
  // The request list also holds the furniture changes of the earlier tests, hence the filter.
  // Count before the next room is liked, which adds another request.
  expect(
    testControls.listRequests('POST /api/room').filter(({ body }) => JSON.stringify(body).includes('like')),
  ).toHaveLength(1);

  // A late reply to a like must not change the room that was opened meanwhile.
  testControls.addFault({ on: 'POST /api/room', delayMs: 1_000 });
  await page.getByRole('button', { name: '@benny.live' }).click();
  await page.getByRole('button', { name: 'Like', exact: true }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: '@aylin.k' }).click();
  // Makes sure that the like for the first room was really sent before its reply is awaited.
  await testControls.waitForRequest('POST /api/room', { handle: 'benny.live' });
  const nextVisitDialog = page.getByRole('dialog', { name: "@aylin.k's room" });
  await nextVisitDialog.getByText('97 likes').waitFor();
  // Longer than the delay of 1,000 ms, so the late reply has had time to arrive and do harm.
  await page.waitForTimeout(1_200);
  expect(await nextVisitDialog.getByText('97 likes').count()).toBe(1);
  // One Escape closes the visited room, the second the list behind it.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
});

test('without 3D graphics, a picture replaces the room, and long texts have room', async () => {
  // The script runs before the page's own scripts at each load, so it takes effect only with the
  // reload below. It stays in place for this page afterwards.
  await page.addInitScript(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (
      this: HTMLCanvasElement,
      kind: string,
      ...otherArgs: unknown[]
    ) {
      // Returning `null` is how a browser reports that a context isn't available. The prefix
      // covers both "webgl" and "webgl2", while other kinds, such as "2d", still reach the
      // original method with the right `this`.
      return kind.startsWith('webgl') ? null : Reflect.apply(getContext, this, [kind, ...otherArgs]);
    } as typeof getContext;
  });
  await page.reload();
  await page.locator('main img[src$="puddle-wave.webp"]').first().waitFor();
  // Playwright sends the function's source text to the page, so it must not use anything from
  // outside its own body.
  await page.evaluate(pseudoLocalizePage);
  const faults: Record<string, unknown> = { home: await findPageFaults(page) };
  const todaySection = page
    .locator('main section')
    .filter({ has: page.locator('img[src$="puddle-wave.webp"]') });
  // The buttons are chosen by position, counted from 0, since their texts have just been altered.
  const links = todaySection.getByRole('button');
  // Looked up anew at each use, so it means whichever dialog is last in the page at that moment:
  // the editor, then the list of rooms, then the visited room.
  const dialog = page.getByRole('dialog').last();
  // Hide the page behind each dialog. It is dimmed on purpose, but `findPageFaults` would report that its
  // texts are hard to read.
  await page.addStyleTag({ content: 'body > :has(~ * [aria-modal]) { display: none }' });
  await links.nth(1).press('Enter');
  await dialog.getByRole('tab').last().press('Enter');
  faults.editor = await findPageFaults(page);
  await page.keyboard.press('Escape');
  await links.nth(2).press('Enter');
  await dialog.getByRole('button', { name: '@mira' }).waitFor();
  faults.browser = await findPageFaults(page);
  await dialog.getByRole('button', { name: '@mira' }).press('Enter');
  await dialog.locator('img[src$="puddle-wave.webp"]').waitFor();
  faults.visit = await findPageFaults(page);
  // Only views with faults remain, so a failure shows the view's name together with what was found
  // there.
  expect(
    Object.entries(faults).filter(([, pageFaults]) => Object.keys(pageFaults as object).length > 0),
  ).toEqual([]);
});
