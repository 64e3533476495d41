import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('action_board');
});
afterAll(() => widgetBrowser.close());

const LONG_CAPTION = 'A caption that a streamer has typed without a thought for the frame';
const createCardSettings = (cardNumber: number, giftId: number, text = `Action ${cardNumber}`) => ({
  [`s${cardNumber}`]: 'stickers/ollies-stack/tnt.png',
  [`g${cardNumber}`]: 'art/gifts/rose.png',
  [`t${cardNumber}`]: text,
  [`gi${cardNumber}`]: giftId,
  [`gn${cardNumber}`]: 'Rose',
  [`c${cardNumber}`]: cardNumber % 2,
});

const readCards = ({ page }: WidgetPage) =>
  page.locator('.card').evaluateAll((cards) => cards.map((card) => card.textContent));

const readPoppedCards = ({ page }: WidgetPage) => page.locator('.card.hit').allTextContents();

test.each([
  ['sticker', 'column'],
  ['sticker', 'row'],
  ['gift', 'grid'],
  ['chip', 'teams'],
  ['text', 'column'],
])('with the style "%s" and the layout "%s", everything stays inside the frame', async (look, layout) => {
  const frameSize = { width: 300, height: 420 };
  const query = {
    ...createCardSettings(1, 1, LONG_CAPTION),
    ...createCardSettings(2, 2),
    ...createCardSettings(3, 3),
    look,
    layout,
    align: 'end',
  };
  const widget = await widgetBrowser.open('action_board', { ...frameSize, query });
  await widget.page.waitForLoadState('networkidle');
  await widget.advanceTime(500);
  const boxes = await widget.page.locator('.card, .card *').evaluateAll((elements) =>
    elements.map((element) => {
      const { left, top, right, bottom } = element.getBoundingClientRect();
      return { left, top, right, bottom };
    }),
  );
  expect(Math.min(...boxes.flatMap(({ left, top }) => [left, top]))).toBeGreaterThanOrEqual(0);
  expect(Math.max(...boxes.map(({ right }) => right))).toBeLessThanOrEqual(frameSize.width);
  expect(Math.max(...boxes.map(({ bottom }) => bottom))).toBeLessThanOrEqual(frameSize.height);
  expect(widget.errors).toEqual([]);
});

test('pictures that couldn’t be loaded appear when the connection is back', async () => {
  const widget = await widgetBrowser.open('action_board', { query: createCardSettings(1, 1) });
  const { page } = widget;
  const pictureUrls = /\.png$/;
  await page.route(pictureUrls, (route) => route.abort());
  await widget.reload();
  const getPictureVisibility = () =>
    page
      .locator('.card img')
      .evaluateAll((pictures) =>
        pictures.map(
          (picture) => getComputedStyle(picture).visibility === 'visible' && picture.clientWidth > 0,
        ),
      );
  await expect.poll(getPictureVisibility).toEqual([false, false, false, false]);
  await page.unroute(pictureUrls);
  await expect
    .poll(() => widget.advanceTime(1000).then(getPictureVisibility))
    .toEqual([true, true, true, true]);
});

test('a long word gets a smaller font, and neither this word nor a third line is cut off', async () => {
  const texts = ['Überraschungsflasche', 'Bonde tirée (remise à zéro)', 'Accélération'];
  const query = Object.assign(
    { n: 3 },
    ...texts.map((text, index) => createCardSettings(index + 1, index, text)),
  );
  const { page } = await widgetBrowser.open('action_board', { width: 300, height: 800, query });
  await page.waitForLoadState('networkidle');
  const countLines = () =>
    page.locator('.caption .words').evaluateAll((captions) =>
      captions.map((caption) => {
        const range = document.createRange();
        range.selectNodeContents(caption);
        const isWhole = caption.scrollHeight <= caption.clientHeight + 2;
        return isWhole && new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size;
      }),
    );
  await expect.poll(countLines).toEqual([1, 2, 1]);
});

test('a gift highlights all cards that it is bound to, even if TikTok sends another of its ids', async () => {
  const widget = await widgetBrowser.open('action_board', {
    query: { ...createCardSettings(1, 7), ...createCardSettings(2, 8), ...createCardSettings(3, 7) },
  });
  await widget.sendEvent('onTiktokGift', gift({ giftId: 9 }));
  expect(await readPoppedCards(widget)).toEqual([]);
  await widget.sendEvent('onTiktokGift', gift({ giftId: 9, giftFamily: [7, 9] }));
  expect(await readPoppedCards(widget)).toEqual(['Action 1', 'Action 3']);
  await widget.advanceTime(800);
  expect(await readPoppedCards(widget)).toEqual([]);
});

test('a carousel turns its pages endlessly, and a caption that the streamer has removed stays empty', async () => {
  const widget = await widgetBrowser.open('action_board', {
    width: 600,
    height: 200,
    query: { n: 4, t2: '', ...createCardSettings(4, 1), layout: 'carousel', show: 3, secs: 2 },
  });
  expect(await readCards(widget)).toEqual(['Hammer', '', 'Heal', 'Action 4', 'Hammer', '', 'Heal']);
  const getShift = () =>
    widget.page
      .locator('.strip')
      .evaluate((strip: HTMLElement) => Number.parseFloat(strip.style.transform.slice(11)));
  const pageShifts = [];
  for (let turn = 0; turn < 4; turn++) {
    await widget.advanceTime(2000);
    pageShifts.push(Math.round((await getShift()) / -220));
  }
  // `pageShifts` contains by how many cards the strip has moved: 4 means that the fifth card is the first one
  // in view. This is a copy of the first card, so the strip jumps back to 0, and then moves by 3 again. It
  // had already moved by 3 while the page was being opened.
  expect(pageShifts).toEqual([4, 3, 4, 3]);
});

test('a ticker fills a frame of any width, and highlights every copy of a card', async () => {
  const widget = await widgetBrowser.open('action_board', {
    width: 1900,
    height: 60,
    query: { ...createCardSettings(1, 7), n: 1, layout: 'ticker', look: 'text' },
  });
  await widget.advanceTime(100);
  const copies = (await readCards(widget)).length;
  expect(
    await widget.page.locator('.strip').evaluate((strip) => strip.getBoundingClientRect().width),
  ).toBeGreaterThan(1900);
  await widget.sendEvent('onTiktokGift', gift({ giftId: 7 }));
  expect(await readPoppedCards(widget)).toHaveLength(copies);
});
