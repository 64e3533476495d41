import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('action_board');
});
afterAll(() => overlays.close());

const LONG = 'A caption that a streamer has typed without a thought for the frame';
const card = (n: number, giftId: number, text = `Action ${n}`) => ({
  [`s${n}`]: 'stickers/ollies-stack/tnt.png',
  [`g${n}`]: 'art/gifts/rose.png',
  [`t${n}`]: text,
  [`gi${n}`]: giftId,
  [`gn${n}`]: 'Rose',
  [`c${n}`]: n % 2,
});

const words = ({ page }: WidgetPage) =>
  page.locator('.card').evaluateAll((all) => all.map((one) => one.textContent));

const popped = ({ page }: WidgetPage) => page.locator('.card.hit').allTextContents();

test.each([
  ['sticker', 'column'],
  ['sticker', 'row'],
  ['gift', 'grid'],
  ['chip', 'teams'],
  ['text', 'column'],
])('in the look %s and the layout %s everything stays inside the frame', async (look, layout) => {
  const frame = { width: 300, height: 420 };
  const query = { ...card(1, 1, LONG), ...card(2, 2), ...card(3, 3), look, layout, align: 'end' };
  const widget = await overlays.open('action_board', { ...frame, query });
  await widget.page.waitForLoadState('networkidle');
  await widget.pass(500);
  const boxes = await widget.page.locator('.card, .card *').evaluateAll((parts) =>
    parts.map((part) => {
      const { left, top, right, bottom } = part.getBoundingClientRect();
      return { left, top, right, bottom };
    }),
  );
  expect(Math.min(...boxes.flatMap(({ left, top }) => [left, top]))).toBeGreaterThanOrEqual(0);
  expect(Math.max(...boxes.map(({ right }) => right))).toBeLessThanOrEqual(frame.width);
  expect(Math.max(...boxes.map(({ bottom }) => bottom))).toBeLessThanOrEqual(frame.height);
  expect(widget.errors).toEqual([]);
});

test('pictures that were lost with the line are there once the line is back', async () => {
  const first = await overlays.open('action_board', { query: card(1, 1) });
  const { page } = first;
  const pictures = /\.png$/;
  await page.route(pictures, (route) => route.abort());
  await first.reload();
  const shown = () =>
    page
      .locator('.card img')
      .evaluateAll((all) =>
        all.map((one) => getComputedStyle(one).visibility === 'visible' && one.clientWidth > 0),
      );
  await expect.poll(shown).toEqual([false, false, false, false]);
  await page.unroute(pictures);
  await expect.poll(() => first.pass(1000).then(shown)).toEqual([true, true, true, true]);
});

test('a long word gets smaller letters, and neither it nor a third line is cut', async () => {
  const texts = ['Überraschungsflasche', 'Bonde tirée (remise à zéro)', 'Accélération'];
  const query = Object.assign({ n: 3 }, ...texts.map((text, index) => card(index + 1, index, text)));
  const { page } = await overlays.open('action_board', { width: 300, height: 800, query });
  await page.waitForLoadState('networkidle');
  const linesOf = () =>
    page.locator('.caption .words').evaluateAll((captions) =>
      captions.map((caption) => {
        const range = document.createRange();
        range.selectNodeContents(caption);
        const isWhole = caption.scrollHeight <= caption.clientHeight + 2;
        return isWhole && new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size;
      }),
    );
  await expect.poll(linesOf).toEqual([1, 2, 1]);
});

test('a gift pops every card that it is bound to, also when it comes under another of its ids', async () => {
  const widget = await overlays.open('action_board', {
    query: { ...card(1, 7), ...card(2, 8), ...card(3, 7) },
  });
  await widget.say('onTiktokGift', gift({ giftId: 9 }));
  expect(await popped(widget)).toEqual([]);
  await widget.say('onTiktokGift', gift({ giftId: 9, giftFamily: [7, 9] }));
  expect(await popped(widget)).toEqual(['Action 1', 'Action 3']);
  await widget.pass(800);
  expect(await popped(widget)).toEqual([]);
});

test('a carousel turns its pages without an end, and an emptied caption stays empty', async () => {
  const widget = await overlays.open('action_board', {
    width: 600,
    height: 200,
    query: { n: 4, t2: '', ...card(4, 1), layout: 'carousel', show: 3, secs: 2 },
  });
  expect(await words(widget)).toEqual(['Hammer', '', 'Heal', 'Action 4', 'Hammer', '', 'Heal']);
  const shift = () =>
    widget.page
      .locator('.strip')
      .evaluate((strip: HTMLElement) => Number.parseFloat(strip.style.transform.slice(11)));
  const shifts = [];
  for (let page = 0; page < 4; page++) {
    await widget.pass(2000);
    shifts.push(Math.round((await shift()) / -220));
  }
  // Opening the page has turned it once. The fourth card is followed by copies of the first ones.
  expect(shifts).toEqual([4, 3, 4, 3]);
});

test('a ticker covers a frame of any width, and pops every copy', async () => {
  const widget = await overlays.open('action_board', {
    width: 1900,
    height: 60,
    query: { ...card(1, 7), n: 1, layout: 'ticker', look: 'text' },
  });
  await widget.pass(100);
  const copies = (await words(widget)).length;
  expect(
    await widget.page.locator('.strip').evaluate((strip) => strip.getBoundingClientRect().width),
  ).toBeGreaterThan(1900);
  await widget.say('onTiktokGift', gift({ giftId: 7 }));
  expect(await popped(widget)).toHaveLength(copies);
});
