import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('stats_panel');
});
afterAll(() => overlays.close());

const frame = { width: 660, height: 130 };
const texts = ({ page }: WidgetPage, part: string) => page.locator(part).allTextContents();

test('the panel counts what happens, and adds up a rush into few floats', async () => {
  const panel = await overlays.open('stats_panel', frame);
  const floats: string[] = [];
  await panel.say('onTiktokViewers', { viewers: 1234 });
  for (let i = 0; i < 30; i++) {
    await panel.say('onTiktokLike', { sender: 'mia', count: 10, totalLikeCount: 9_000_000 });
    await panel.pass(20);
    floats.push(...(await texts(panel, '.floats > *')));
  }
  // It climbs also while likes come without a pause.
  expect(Number((await texts(panel, '.number'))[1])).toBeGreaterThan(200);
  await panel.say('onTiktokGift', gift({ count: 3, coins: 5000 }));
  await panel.pass(900);
  floats.push(...(await texts(panel, '.floats > *')));
  expect([...new Set(floats)]).toEqual(['+30', '+15K', '+270']);
  expect(await texts(panel, '.number')).toEqual(['1,234', '300', '15K']);
  expect(await texts(panel, '.name')).toEqual(['VIEWERS', 'LIKES', 'DIAMONDS']);
  await panel.pass(5000);
  expect((await panel.costOf(10_000)).frames).toBe(0);
  expect(panel.errors).toEqual([]);
});

test.each([
  [{}, ['rgb(94, 224, 138)', 'rgb(255, 107, 157)']],
  [{ color: '#ff0000' }, ['rgb(255, 0, 0)', 'rgb(255, 0, 0)']],
])('with the settings %j the numbers are %j', async (chosen, colors) => {
  const { page } = await overlays.open('stats_panel', {
    ...frame,
    query: { show: 'viewers,likes', ...chosen },
  });
  expect(
    await page.locator('.number').evaluateAll((all) => all.map((one) => getComputedStyle(one).color)),
  ).toEqual(colors);
});

/** The texts that their cell or an ellipsis cuts */
const cut = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.mark, .number, .name')].flatMap((part) => {
      const [box, cell] = [part, part.closest('.cell') ?? part].map((one) => one.getBoundingClientRect());
      const isInside = box && cell && box.left >= cell.left && box.right <= cell.right;
      const isWhole = !part.textContent || part.scrollWidth <= part.clientWidth + 1;
      return isInside && isWhole ? [] : [part.textContent];
    }),
  );

test.each([
  ['row', 660, 130, LANGUAGE_CODES],
  ['column', 200, 900, LANGUAGE_CODES],
  ['row', 200, 900, ['de']],
  ['column', 1080, 1920, ['ru']],
] as const)('as a %s of %i × %i nothing is cut', async (layout, width, height, languages) => {
  const show = 'viewers,likes,gifts,diamonds';
  for (const lang of languages) {
    const query = { show, layout, lang, size: 60 };
    const panel = await overlays.open('stats_panel', { width, height, query });
    await panel.say('onTiktokViewers', { viewers: 9999 });
    await panel.say('onTiktokGift', gift({ count: 99_999, coins: 9 }));
    await panel.pass(3000);
    expect([lang, await cut(panel)]).toEqual([lang, []]);
    expect(panel.errors).toEqual([]);
    await panel.close();
  }
});

test('a panel of one pixel is no fault', async () => {
  const panel = await overlays.open('stats_panel', { width: 1, height: 1 });
  await panel.say('onTiktokGift', gift({ coins: 500 }));
  await panel.pass(1000);
  expect(panel.errors).toEqual([]);
});
