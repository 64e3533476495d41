import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  startServicesForTestComputers,
  signIn,
  type TestComputers,
  type OpenedLauncher,
} from '../startServicesForTestComputers.ts';

let computers: TestComputers;
let launcher: OpenedLauncher;
beforeAll(async () => {
  computers = await startServicesForTestComputers();
  await computers.signUp('mia@example.com');
  launcher = await computers.openLauncher('pc');
  // Turn off automatic updates: otherwise, the message that the launcher is up to date would appear among the
  // cards.
  await launcher.page.evaluate(() => localStorage.setItem('zl-app-prefs', '{"autoUpdate": false}'));
  await signIn(launcher, 'mia@example.com');
  await launcher.page.getByRole('navigation').waitFor();
});
afterAll(() => computers.close());

const sendToPage = async (page: Page, channel: string, payload: object) =>
  (await launcher.app.browserWindow(page)).evaluate(
    (window, [name, value]) => window.webContents.send(name, value),
    [channel, payload] as const,
  );

/** Adds copies of a card, as if more had arrived: one at the top, and three in the corner. */
const addCopies = (cardElement: Locator, html: string) =>
  cardElement.evaluate((element, card) => {
    const corner = element.parentElement;
    corner?.previousElementSibling?.insertAdjacentHTML('beforeend', card);
    corner?.insertAdjacentHTML('beforeend', card.repeat(3));
  }, html);

/** Checks that every button of the cards can be clicked, if necessary after scrolling. */
async function expectAllClickable(page: Page) {
  for (const size of [
    { width: 1100, height: 700 },
    { width: 1440, height: 900 },
  ]) {
    await page.setViewportSize(size);
    const notifications = page.getByRole('status').filter({ hasText: '9.0.0' });
    const buttons = await notifications.getByRole('button').all();
    expect(buttons.length).toBeGreaterThanOrEqual(8);
    for (const button of buttons) {
      await button.click({ trial: true });
    }
  }
}

/** Waits for two frames: the layout may change only in the second one. */
const waitForLayout = (page: Page) =>
  page.evaluate(
    () => new Promise((frame) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(frame)))),
  );

test('banners, cards and messages cover no buttons, and pages can be scrolled past them', async () => {
  const { page } = launcher;
  const banner = { id: 'one', title: 'Notice one', action_url: 'page:library' };
  computers.services.testControls.setLauncherStatus({ banner });
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.reload();
  const newsBanner = page.getByRole('status').filter({ hasText: 'Notice one' });
  await newsBanner.waitFor();
  const expectedPosition = { x: 0, y: 32, width: await page.evaluate(() => innerWidth) };
  expect(await newsBanner.boundingBox()).toMatchObject(expectedPosition);
  expect((await page.getByRole('complementary').boundingBox())?.y).toBeGreaterThan(expectedPosition.y + 20);
  await newsBanner.getByRole('button', { name: 'Dismiss' }).click();

  await sendToPage(page, 'launcher:update-status', {
    status: 'downloaded',
    version: '9.0.0',
    background: true,
  });
  const updateCard = page.getByRole('status').filter({ hasText: '9.0.0' });
  await updateCard.waitFor();
  const addCard = () => updateCard.first().evaluate((element) => element.after(element.cloneNode(true)));

  // A dialog that opens by itself must not receive a click that was meant for the page.
  const blocksClicks = page.evaluate(
    () =>
      new Promise<boolean>((resolve) => {
        const observer = new MutationObserver(() => {
          const dialog = document.querySelector('[aria-modal]');
          if (!dialog) return;
          observer.disconnect();
          const { x, y } = dialog.getBoundingClientRect();
          resolve(dialog.contains(document.elementFromPoint(x + 50, y + 50)));
        });
        observer.observe(document.body, { childList: true });
      }),
  );
  const sidebar = page.getByRole('navigation').first();
  await sidebar.getByRole('button', { name: /^Community/ }).click();
  expect(await blocksClicks).toBe(false);
  await page.getByRole('button', { name: 'Not now' }).click();
  // In the chat, a new card lies above the message field, which must not move. The list of messages gets
  // shorter instead, but only when the pointer rests.
  const message = page.getByRole('article').last();
  const writeButton = page.getByRole('button', { name: 'Choose a name' });
  const getTop = async (element: Locator) => (await element.boundingBox())?.y ?? NaN;
  const getMessagesHeight = async () => (await page.getByRole('log').boundingBox())?.height ?? NaN;
  await expect.poll(async () => (await getTop(message)) < (await getTop(updateCard.first()))).toBe(true);
  await message.hover({ position: { x: 300, y: 10 } });
  const [writeButtonTop, messagesHeight] = [await getTop(writeButton), await getMessagesHeight()];
  await addCard();
  await waitForLayout(page);
  expect(await getMessagesHeight()).toBe(messagesHeight);
  await expect.poll(getMessagesHeight).toBeLessThan(messagesHeight - 20);
  await message.hover({ position: { x: 310, y: 10 } });
  const messageTop = await getTop(message);
  await updateCard.last().evaluate((element) => element.remove());
  await waitForLayout(page);
  expect(await getTop(message)).toBe(messageTop);
  await expect.poll(getMessagesHeight).toBe(messagesHeight);
  await writeButton.hover();
  await addCard();
  await expect.poll(getMessagesHeight).toBeLessThan(messagesHeight - 20);
  expect(await getTop(writeButton)).toBe(writeButtonTop);
  await writeButton.click({ trial: true });
  // In a low window, the page scrolls together with the cards.
  const main = page.getByRole('main');
  const scrollToEnd = () => main.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await page.setViewportSize({ width: 911, height: 485 });
  await page.mouse.move(5, 5);
  const isButtonClickable = async () => {
    await scrollToEnd();
    return writeButton.evaluate((button) => {
      const { x, y, width } = button.getBoundingClientRect();
      return button.contains(document.elementFromPoint(x + width / 2, y + 5));
    });
  };
  await expect.poll(isButtonClickable).toBe(true);
  await page.setViewportSize({ width: 1100, height: 700 });

  // When a card closes, a page that is scrolled to its end moves down, except while the pointer rests on one
  // of its buttons.
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  const lastButton = main.getByRole('button').last();
  await lastButton.waitFor();
  await scrollToEnd();
  await page.clock.install();
  await lastButton.hover();
  await page.clock.fastForward(1_000);
  const lastButtonTop = await getTop(lastButton);
  await updateCard.last().evaluate((element) => element.remove());
  await waitForLayout(page);
  expect(await getTop(lastButton)).toBe(lastButtonTop);
  await page.mouse.move(5, 5);
  await expect.poll(() => getTop(lastButton)).toBeGreaterThan(lastButtonTop + 20);

  const cardHtml = await updateCard.first().evaluate((element) => element.outerHTML);
  await addCopies(updateCard.first(), cardHtml);
  await expectAllClickable(page);

  await page.getByRole('navigation').getByRole('button', { name: 'Games', exact: true }).click();
  await page.setViewportSize({ width: 1100, height: 700 });
  await waitForLayout(page);
  const isPageEndVisible = () =>
    page.evaluate(() => {
      const main = document.querySelector('main');
      main?.scrollTo(0, main.scrollHeight);
      const last = [...(main?.querySelectorAll('button') ?? [])].at(-1)?.getBoundingClientRect();
      // Leave out the card at the top.
      const [, ...notifications] = document.querySelectorAll('[role=status]');
      return (
        last !== undefined &&
        notifications.every((notification) => last.bottom < notification.getBoundingClientRect().top)
      );
    });
  await expect.poll(isPageEndVisible).toBe(true);

  const windowOpened = launcher.app.waitForEvent('window');
  await page.evaluate(() => window.desktop?.ipc.send('launch-studio', {}));
  const studio = await windowOpened;
  await studio.emulateMedia({ reducedMotion: 'reduce' });
  await studio.getByRole('navigation').waitFor();
  await sendToPage(studio, 'studio:widget-fire', {
    ok: false,
    reason: 'no-game',
    src: 'wheel',
    actionId: 'x',
  });
  const notice = studio.getByRole('status').filter({ hasText: /game/i }).last();
  await addCopies(notice, cardHtml);
  await expectAllClickable(studio);
});
