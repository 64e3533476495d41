import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('stats_panel');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 660, height: 130 };
const readTexts = ({ page }: WidgetPage, selector: string) => page.locator(selector).allTextContents();

test('the panel counts events, and shows a rush of likes as a few sums that fly up', async () => {
  const panel = await widgetBrowser.open('stats_panel', frameSize);
  const flyingTexts: string[] = [];
  await panel.sendEvent('onTiktokViewers', { viewers: 1234 });
  for (let i = 0; i < 30; i++) {
    await panel.sendEvent('onTiktokLike', { sender: 'mia', count: 10, totalLikeCount: 9_000_000 });
    await panel.advanceTime(20);
    flyingTexts.push(...(await readTexts(panel, '.floats > *')));
  }
  // The number rises even while likes come without a pause.
  expect(Number((await readTexts(panel, '.number'))[1])).toBeGreaterThan(200);
  await panel.sendEvent('onTiktokGift', gift({ count: 3, coins: 5000 }));
  await panel.advanceTime(900);
  flyingTexts.push(...(await readTexts(panel, '.floats > *')));
  expect([...new Set(flyingTexts)]).toEqual(['+30', '+15K', '+270']);
  expect(await readTexts(panel, '.number')).toEqual(['1,234', '300', '15K']);
  expect(await readTexts(panel, '.name')).toEqual(['VIEWERS', 'LIKES', 'DIAMONDS']);
  await panel.advanceTime(5000);
  expect((await panel.countFramesAndAnimations(10_000)).frames).toBe(0);
  expect(panel.errors).toEqual([]);
});

test.each([
  [{}, ['rgb(94, 224, 138)', 'rgb(255, 107, 157)']],
  [{ color: '#ff0000' }, ['rgb(255, 0, 0)', 'rgb(255, 0, 0)']],
])('with the settings %j, the numbers have the colors %j', async (settings, colors) => {
  const { page } = await widgetBrowser.open('stats_panel', {
    ...frameSize,
    query: { show: 'viewers,likes', ...settings },
  });
  expect(
    await page
      .locator('.number')
      .evaluateAll((numbers) => numbers.map((number) => getComputedStyle(number).color)),
  ).toEqual(colors);
});

/** Returns the texts that don't fit into their cell, or end with an ellipsis. */
const findCutOffTexts = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.mark, .number, .name')].flatMap((element) => {
      const [box, cell] = [element, element.closest('.cell') ?? element].map((element) =>
        element.getBoundingClientRect(),
      );
      const isInside = box && cell && box.left >= cell.left && box.right <= cell.right;
      const isWhole = !element.textContent || element.scrollWidth <= element.clientWidth + 1;
      return isInside && isWhole ? [] : [element.textContent];
    }),
  );

test.each([
  ['row', 660, 130, LANGUAGE_CODES],
  ['column', 200, 900, LANGUAGE_CODES],
  ['row', 200, 900, ['de']],
  ['column', 1080, 1920, ['ru']],
] as const)('in a %s of %i × %i px, no text is cut off', async (layout, width, height, languages) => {
  const shownStats = 'viewers,likes,gifts,diamonds';
  for (const lang of languages) {
    const query = { show: shownStats, layout, lang, size: 60 };
    const panel = await widgetBrowser.open('stats_panel', { width, height, query });
    await panel.sendEvent('onTiktokViewers', { viewers: 9999 });
    await panel.sendEvent('onTiktokGift', gift({ count: 99_999, coins: 9 }));
    await panel.advanceTime(3000);
    expect([lang, await findCutOffTexts(panel)]).toEqual([lang, []]);
    expect(panel.errors).toEqual([]);
    await panel.close();
  }
});

test('a frame of one pixel causes no error', async () => {
  const panel = await widgetBrowser.open('stats_panel', { width: 1, height: 1 });
  await panel.sendEvent('onTiktokGift', gift({ coins: 500 }));
  await panel.advanceTime(1000);
  expect(panel.errors).toEqual([]);
});
