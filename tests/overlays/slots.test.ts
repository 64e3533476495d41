import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('slots');
});
afterAll(() => widgetBrowser.close());

const QUICK_SETTINGS = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/** The time until the prize is shown, in ms: entrance, coin, lever, and the longest possible spin. */
const PLAY_MS = 380 + 560 + 220 + 1200 + 675;

/** Returns what the three reels show, as data URLs. */
const readReels = ({ page }: WidgetPage) =>
  page.evaluate(() => [...document.querySelectorAll('canvas')].slice(0, 3).map((reel) => reel.toDataURL()));

test('two copies that have received the same gifts stop at the same symbols', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'slots', {
    query: QUICK_SETTINGS,
    needsPictureAndSound: true,
  });
  // Wait until the pictures of the symbols have loaded.
  for (const copy of stream.copies) {
    await expect.poll(async () => new Set(await readReels(copy)).size).toBeGreaterThan(1);
  }
  for (let round = 0; round < 2; round++) {
    await stream.sendGifts([gift()]);
    await stream.advanceTime(PLAY_MS + 400);
    const [firstReels, secondReels] = await Promise.all(stream.copies.map(readReels));
    expect(new Set(firstReels).size).toBeGreaterThan(1);
    expect(secondReels).toEqual(firstReels);
    await stream.advanceTime(2000);
  }
});

test('a gift that comes while the machine leaves brings it back without the text that asks for gifts', async () => {
  const slots = await widgetBrowser.open('slots', { query: QUICK_SETTINGS });
  await slots.sendEvent('onTiktokGift', gift());
  const countElements = (selector: string) => slots.page.locator(selector).count();
  await expect
    .poll(
      async () => {
        await slots.advanceTime(50);
        return countElements('.slots.away .payout.up');
      },
      { interval: 1 },
    )
    .toBe(1);
  await slots.sendEvent('onTiktokGift', gift());
  await slots.advanceTime(1000);
  expect(await countElements('.who.on')).toBe(1);
  expect(await countElements('.idle.on')).toBe(0);
});

test('without a lever, the reels start by themselves', async () => {
  const slots = await widgetBrowser.open('slots', { query: { ...QUICK_SETTINGS, lever: 'off' } });
  await slots.sendEvent('onTiktokGift', gift());
  await slots.advanceTime(PLAY_MS - 660);
  expect(await slots.getActionRequests()).toHaveLength(1);
});

/**
 * Runs in the page. Returns the texts that are cut off, and the parts of the machine that leave the frame.
 */
const findLayoutFaults = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const animation of document.getAnimations()) animation.finish();
  return [
    ...document.querySelectorAll<HTMLElement>(
      '.sign, .prize > span, .idle .wk-line, .cab, .knob, .slam > div',
    ),
  ]
    .filter((element) => element.offsetParent)
    .filter((element) => {
      const box = element.getBoundingClientRect();
      const isCut = element.scrollWidth > element.clientWidth + 1;
      return isCut || box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
    })
    .map((element) => element.className);
};

test.each(LANGUAGE_CODES)('in %s, the jackpot fits into frames of all sizes', async (lang) => {
  const slots = await widgetBrowser.open('slots', {
    query: { ...QUICK_SETTINGS, lang, title: 'Lucky Spin', w1: 0, w2: 0.001, w3: 0.01 },
    hasReducedMotion: true,
    width: 600,
    height: 560,
  });
  await slots.sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
  await slots.advanceTime(PLAY_MS);
  for (const [width, height] of [
    [200, 900],
    [1080, 1920],
    [1, 1],
  ] as const) {
    await slots.resize(width, height);
    if (width > 1)
      expect({ width, faults: await slots.page.evaluate(findLayoutFaults) }).toEqual({ width, faults: [] });
  }
  expect(slots.errors).toEqual([]);
  await slots.close();
});
