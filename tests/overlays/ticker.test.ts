/*
 * Opens the `ticker` widget with different messages and checks which one is visible as time
 * passes, and whether it fits. `readMessage` supplies the visible text, so the tests compare
 * messages before and after a change instead of relying on which one comes first.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('ticker');
});
afterAll(() => widgetBrowser.close());

/**
 * Matches the line that is shown or just moving in. The locator throws if several lines match, so
 * this also makes sure that there is one current message.
 */
const readMessage = ({ page }: WidgetPage) =>
  page.locator('.line:is(.show, [class*="in-"]) .txt').textContent();

test('the messages take turns, and empty ones are skipped', async () => {
  const query = { n: 5, m1: 'one', m2: '<b>two</b>', m3: 'three', m5: 'پنج', secs: 2.5, anim: 'spin' };
  const banner = await widgetBrowser.open('ticker', { width: 640, height: 110, query });
  const firstMessage = await readMessage(banner);
  const shownMessages = [];
  // `m4` is missing, so four of the five messages remain. After four changes, the first one is
  // back.
  for (let i = 0; i < 4; i++) {
    await banner.advanceTime(2500);
    shownMessages.push(await readMessage(banner));
  }
  expect(shownMessages.at(-1)).toBe(firstMessage);
  expect(new Set(shownMessages)).toEqual(new Set(['<b>two</b>', 'one', 'three', 'پنج']));
  expect(await banner.page.locator('.in-flip').count()).toBe(1);
  expect((await banner.countFramesAndAnimations(10_000)).frames).toBe(0);
  expect(banner.errors).toEqual([]);
});

test('a single message doesn’t move, and the default message is in the page’s language', async () => {
  const query = { n: 1, m1: 'Follow for more games!', lang: 'de' };
  const banner = await widgetBrowser.open('ticker', { width: 640, height: 110, query });
  const firstMessage = await readMessage(banner);
  await banner.advanceTime(60_000);
  expect([await readMessage(banner), await banner.page.locator('.show').count()]).toEqual([firstMessage, 1]);
  // The default English message is replaced by its German translation, even though the query
  // contains it explicitly.
  expect(firstMessage).not.toBe(query.m1);
});

const LONG_MESSAGE =
  'Everybody who follows tonight gets a wish for the next game, so tap along and stay with us';

test.each([
  ['pill', 640, 110],
  ['ribbon', 640, 110],
  ['pill', 200, 900],
  ['ribbon', 1080, 1920],
  ['ribbon', 1, 1],
])('a long message is shortened to fit on a %s of %i × %i px', async (style, width, height) => {
  for (const m1 of [
    LONG_MESSAGE,
    'www.a-very-long-address-without-a-single-blank.example/so/it/goes/on/and/on/and/on',
  ]) {
    const banner = await widgetBrowser.open('ticker', { width, height, query: { n: 1, m1, style } });
    const [textWidth, availableWidth] = await banner.page.evaluate(() =>
      ['.show .txt', '.lines'].map(
        (selector) => document.querySelector(selector)!.getBoundingClientRect().width,
      ),
    );
    // A tiny frame leaves hardly any room for text, so up to 24 px are accepted there.
    expect(textWidth).toBeLessThanOrEqual(Math.max(availableWidth!, 24));
    // The shortened text must keep its beginning and end with an ellipsis. In a frame of 1 px,
    // there is no room to expect that.
    if (width > 1) expect(await readMessage(banner)).toMatch(/^(Everybody|www).*…$/);
    expect(banner.errors).toEqual([]);
  }
});
