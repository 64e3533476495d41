import { afterAll, beforeAll, expect, test } from 'vitest';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('ticker');
});
afterAll(() => overlays.close());

const shown = ({ page }: WidgetPage) => page.locator('.line:is(.show, [class*="in-"]) .txt').textContent();

test('messages take turns, and empty ones are left out', async () => {
  const query = { n: 5, m1: 'one', m2: '<b>two</b>', m3: 'three', m5: 'پنج', secs: 2.5, anim: 'spin' };
  const banner = await overlays.open('ticker', { width: 640, height: 110, query });
  const first = await shown(banner);
  const turns = [];
  for (let i = 0; i < 4; i++) {
    await banner.pass(2500);
    turns.push(await shown(banner));
  }
  expect(turns.at(-1)).toBe(first);
  expect(new Set(turns)).toEqual(new Set(['<b>two</b>', 'one', 'three', 'پنج']));
  expect(await banner.page.locator('.in-flip').count()).toBe(1);
  expect((await banner.costOf(10_000)).frames).toBe(0);
  expect(banner.errors).toEqual([]);
});

test('a single message stands still, in the page’s language', async () => {
  const query = { n: 1, m1: 'Follow for more games!', lang: 'de' };
  const banner = await overlays.open('ticker', { width: 640, height: 110, query });
  const before = await shown(banner);
  await banner.pass(60_000);
  expect([await shown(banner), await banner.page.locator('.show').count()]).toEqual([before, 1]);
  expect(before).not.toBe(query.m1);
});

const SAYING = 'Everybody who follows tonight gets a wish for the next game, so tap along and stay with us';

test.each([
  ['pill', 640, 110],
  ['ribbon', 640, 110],
  ['pill', 200, 900],
  ['ribbon', 1080, 1920],
  ['ribbon', 1, 1],
])('a long message on a %s of %i × %i ends inside it', async (style, width, height) => {
  for (const m1 of [
    SAYING,
    'www.a-very-long-address-without-a-single-blank.example/so/it/goes/on/and/on/and/on',
  ]) {
    const banner = await overlays.open('ticker', { width, height, query: { n: 1, m1, style } });
    const [text, room] = await banner.page.evaluate(() =>
      ['.show .txt', '.lines'].map((part) => document.querySelector(part)!.getBoundingClientRect().width),
    );
    expect(text).toBeLessThanOrEqual(Math.max(room!, 24));
    if (width > 1) expect(await shown(banner)).toMatch(/^(Everybody|www).*…$/);
    expect(banner.errors).toEqual([]);
  }
});
