import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import {
  openWidgetBrowser,
  type WidgetBrowser,
  type WidgetPageOptions,
  type WidgetPage,
} from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_alert');
});
afterAll(() => widgetBrowser.close());

const openAlert = (options?: WidgetPageOptions) =>
  widgetBrowser.open('gift_alert', { width: 620, height: 120, ...options });

/** Returns the text on the card, or "" while the card is hidden. */
const readCard = async ({ page }: WidgetPage): Promise<string> => {
  const card = page.locator('.card');
  return (await card.isVisible()) ? (await card.innerText()).replace(/\s+/g, ' ').trim() : '';
};

const HOLD_MS = 3500;
const EXIT_MS = 320;

test('a streak gets a single alert after its end, whose count rises without changing the width of the card', async () => {
  const widget = await openAlert();
  const events = streak(10);
  for (const event of events.slice(0, -1)) await widget.sendEvent('onTiktokGift', event);
  expect(await readCard(widget)).toBe('');

  await widget.sendEvent('onTiktokGift', events.at(-1) ?? gift());
  expect(await readCard(widget)).toBe('@kayla sent Rose x1');
  await widget.advanceTime(260 + 150);
  const width = await widget.page.locator('.card').evaluate((card: HTMLElement) => card.offsetWidth);
  expect(await readCard(widget)).toMatch(/ x[4-9]$/);
  await widget.advanceTime(390 + 40);
  expect(await readCard(widget)).toBe('@kayla sent Rose x10');
  expect(await widget.page.locator('.card').evaluate((card: HTMLElement) => card.offsetWidth)).toBe(width);

  await widget.advanceTime(HOLD_MS + EXIT_MS);
  expect(await readCard(widget)).toBe('');
  expect(widget.errors).toEqual([]);
});

test('after a changed setting, the new page shows the current alert and all that are waiting', async () => {
  const [oldPage, nextPage] = [await openAlert(), await openAlert({ query: { color: 'ff0000' } })];
  for (const sender of ['mia', 'lou']) await oldPage.sendEvent('onTiktokGift', gift({ sender }));
  await oldPage.advanceTime(1000);
  await moveStateToNewPage(oldPage, nextPage, () =>
    nextPage.sendEvent('onTiktokGift', gift({ sender: 'kim' })),
  );
  const shownTexts = [await readCard(nextPage)];
  for (const ms of [HOLD_MS - 500, HOLD_MS + EXIT_MS, HOLD_MS + EXIT_MS]) {
    await nextPage.advanceTime(ms);
    shownTexts.push(await readCard(nextPage));
  }
  expect(shownTexts).toEqual(['@mia sent Rose x1', '@lou sent Rose x1', '@kim sent Rose x1', '']);
});

test('after two hundred gifts in a second, the alerts continue, and none of the large gifts is left out', async () => {
  const widget = await openAlert();
  const handles = ['__proto__', 'constructor'];
  const gifts = [
    ...Array.from({ length: 97 }, (_, i) => gift({ sender: `viewer${i}` })),
    ...handles.map((sender) => gift({ sender, coins: 20_000 })),
    ...streak(100, { sender: 'toString', coins: 10 }),
  ];
  for (const event of gifts) {
    await widget.sendEvent('onTiktokGift', event);
    await widget.advanceTime(5);
  }
  const textsBySender = new Map<string | undefined, string>();
  for (let ms = 0; ms < 60_000; ms += 1000) {
    await widget.advanceTime(1000);
    const text = await readCard(widget);
    textsBySender.set(text.split(' ')[0], text);
  }
  expect([...textsBySender.values()]).toEqual([
    '@viewer0 sent Rose x1',
    // Of the small gifts that are waiting, only the newest are kept. All large gifts stay in the queue.
    '@viewer94 sent Rose x1',
    '@viewer95 sent Rose x1',
    '@viewer96 sent Rose x1',
    '@__proto__ sent Rose x1',
    '@constructor sent Rose x1',
    '@toString sent Rose x100',
    '',
  ]);

  // The hidden alert must leave the whole processor to the game.
  expect(await widget.countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
  expect(widget.errors).toEqual([]);
});

test.each([
  ['without pictures and sounds', { areMediaFilesMissing: true }],
  ['with reduced motion', { hasReducedMotion: true }],
  ['in a frame of one pixel', { width: 1, height: 1 }],
])('the largest alert plays to its end %s', async (_, options) => {
  const widget = await openAlert({ ...options, query: { sound: 'on' } });
  const picture = 'art/hearts/red.png';
  await widget.sendEvent(
    'onTiktokGift',
    gift({ coins: 30_000, count: 3, image: picture, profilePicture: picture }),
  );
  await widget.advanceTime(HOLD_MS);
  expect(await readCard(widget)).toBe('@kayla sent Rose x3');
  await widget.advanceTime(3600 + EXIT_MS);
  expect(await readCard(widget)).toBe('');
  expect(widget.errors).toEqual([]);
});

test('on Studio’s canvas, a gift replaces the sample, which then comes back', async () => {
  const widget = await openAlert({ query: { frame: 1 } });
  expect(await readCard(widget)).toBe('@your_viewer sent Heart Me x5');
  await widget.sendEvent('onTiktokGift', gift({ test: true, sender: 'mia' }));
  expect(await readCard(widget)).toBe('@mia sent Rose x1');
  await widget.advanceTime(HOLD_MS + EXIT_MS);
  expect(await readCard(widget)).toBe('@your_viewer sent Heart Me x5');
});

test.each(['en', 'de', 'ru', 'ja'])(
  'long names stay inside the card and don’t cut off the count, in %s',
  async (lang) => {
    const widget = await openAlert({ query: { lang }, hasReducedMotion: true });
    for (const sender of [
      'a_handle_that_is_as_long_as_handles_get',
      '🦄'.repeat(30),
      'فاطمة_الزهراء'.repeat(4),
    ]) {
      await widget.sendEvent(
        'onTiktokGift',
        gift({ sender, rawName: 'The Longest Gift Name That TikTok Has Ever Sold', count: 12_345 }),
      );
      await widget.advanceTime(HOLD_MS / 2);
      const boxes = await widget.page.evaluate(() =>
        ['.card', '.words', '.count'].map((selector) => {
          const element = document.querySelector<HTMLElement>(selector);
          const { left = NaN, right = NaN } = element?.getBoundingClientRect() ?? {};
          return { left, right, isCut: (element?.scrollWidth ?? 0) > (element?.clientWidth ?? 0) };
        }),
      );
      const [cardBox, textBox, countBox] = boxes;
      expect(cardBox?.right).toBeLessThanOrEqual(620);
      expect(textBox?.right).toBeLessThan(cardBox?.right ?? 0);
      expect(countBox?.right).toBeLessThanOrEqual(textBox?.right ?? 0);
      expect(countBox?.isCut).toBe(false);
      await widget.advanceTime(HOLD_MS / 2 + EXIT_MS);
    }
    expect(widget.errors).toEqual([]);
  },
);
