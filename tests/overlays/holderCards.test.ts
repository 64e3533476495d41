import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetOptions, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('best_gift', 'top_streak', 'last_event');
});
afterAll(() => overlays.close());

const open = (kind: string, query: WidgetOptions['query'] = {}, isStill = false) =>
  overlays.open(kind, { width: 460, height: 150, query, isStill });

const give = async (widget: WidgetPage, gifts: Parameters<typeof gift>[0][], gapMs = 1000) => {
  for (const event of gifts) {
    await widget.say('onTiktokGift', gift(event));
    await widget.pass(gapMs);
  }
};

const shown = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const words = document.querySelector<HTMLElement>('.words')?.innerText.replace(/\s+/g, ' ').trim();
    return document.querySelector('.wk-stamp.in') ? `${words} STAMPED` : words;
  });

test.each([
  ['in motion', false],
  ['with less motion', true],
])('a record is stamped when another run beats it, %s', async (_, isStill) => {
  const widget = await open('best_gift', {}, isStill);
  expect(await shown(widget)).toBe('—');
  await give(widget, streak(10));
  expect(await shown(widget)).toBe('@kayla Rose 10');
  await give(widget, [{ sender: 'lou', coins: 10 }]);
  expect(await shown(widget)).toBe('@kayla Rose 10');
  await give(widget, [{ sender: 'mia', coins: 20, rawName: '<b>Perfume</b>' }]);
  expect(await shown(widget)).toBe('@mia <b>Perfume</b> 20 STAMPED');
  expect(widget.errors).toEqual([]);
});

test('of two takeovers in one turn only the second is painted', async () => {
  const widget = await open('top_streak');
  await give(widget, [{ count: 3 }]);
  await give(widget, [{ count: 5, sender: 'mia' }], 100);
  await give(widget, [{ count: 7, sender: 'lou' }], 100);
  expect(await shown(widget)).toBe('@kayla Rose ×3');
  await widget.pass(1000);
  expect(await shown(widget)).toBe('@lou Rose ×7 STAMPED');
});

test.each([
  ['follower', '@lou just followed'],
  ['gifter', '@mia Rose ×1'],
  ['TopGifter', '@kayla 10'],
  ['anything', '@kayla 10'],
])('the latest card of the source %s', async (source, expected) => {
  const widget = await open('last_event', { source });
  for (const sender of ['mia', 'lou', 'lou', ''])
    await widget.say('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
  await give(widget, [...streak(10), { sender: 'mia', coins: 2 }, { sender: '', coins: 99 }], 200);
  await widget.pass(1000);
  expect(await shown(widget)).toBe(expected);
  expect(await widget.page.locator('.wk-crown').isVisible()).toBe(expected.endsWith('10'));
  expect(widget.errors).toEqual([]);
});
