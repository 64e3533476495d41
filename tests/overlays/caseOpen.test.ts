import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { simulateStream } from './simulateStream.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('case_open');
});
afterAll(() => widgetBrowser.close());

const QUICK_SETTINGS = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/** Entrance, chest, run, and the spring back */
const PLAY_MS = 340 + 1000 + 1200 + 480;

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const marker = document.querySelector('.marker')?.getBoundingClientRect();
    const markerCenter = (marker?.left ?? 0) + (marker?.width ?? 0) / 2;
    const cardAtMarker = [...document.querySelectorAll('.card')].find((card) => {
      const { left, right } = card.getBoundingClientRect();
      return left <= markerCenter && markerCenter <= right;
    });
    return {
      prize: document.querySelector('.banner.up .prize')?.textContent,
      cardText: cardAtMarker?.textContent,
      strip: document.querySelector<HTMLElement>('.strip')?.style.transform,
    };
  });

test('every surface stops at one point of one card, which names the prize', async () => {
  const stream = await simulateStream(widgetBrowser, 'case_open', { query: QUICK_SETTINGS, width: 900, height: 300 });
  for (let round = 0; round < 3; round++) {
    await stream.sendGifts([gift()]);
    await stream.advanceTime(PLAY_MS + 100);
    const [firstDisplay, secondDisplay] = await Promise.all(stream.copies.map(readDisplay));
    expect(firstDisplay?.prize).toMatch(/\w/);
    expect(firstDisplay?.cardText).toBe(firstDisplay?.prize);
    expect(secondDisplay).toEqual(firstDisplay);
    await stream.advanceTime(1200);
  }
});

test('without a chest the reel runs at once', async () => {
  const widget = await widgetBrowser.open('case_open', { query: { ...QUICK_SETTINGS, chest: 'off' } });
  await widget.sendEvent('onTiktokGift', gift());
  await widget.advanceTime(PLAY_MS - 1000);
  expect(await widget.getFireRequests()).toHaveLength(1);
});

/** Texts that are cut off, leave the frame or lie on one another. */
const findLayoutFaults = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const animation of document.getAnimations()) animation.finish();
  const parts = [...document.querySelectorAll<HTMLElement>('.title, .stand, .who, .plate, .tier, .prize')];
  const boxes = parts.map((part) => ({ part, box: part.getBoundingClientRect() }));
  const cutOffBoxes = boxes.filter(
    ({ part, box }) =>
      (part.scrollWidth > part.clientWidth + 1 && part.matches('.who, .tier, .prize, .title')) ||
      box.left < 0 ||
      box.top < 0 ||
      box.right > innerWidth ||
      box.bottom > innerHeight,
  );
  const rows = boxes.filter(({ part }) => part.matches('.title, .stand, .who, .plate'));
  const coveredRows = rows.slice(1).filter(({ box }, i) => (rows[i]?.box.bottom ?? 0) > box.top + 1);
  return [
    ...cutOffBoxes.map(({ part }) => `${part.className} is cut off`),
    ...coveredRows.map(({ part }) => `${part.className} is hidden`),
  ];
};

test.each(LANGUAGE_CODES)('in %s every text has its place, at every size', async (lang) => {
  const widget = await widgetBrowser.open('case_open', {
    // The rarest of three
    query: { ...QUICK_SETTINGS, lang, w1: 0, w2: 0.001, w3: 0 },
    width: 900,
    height: 300,
    hasReducedMotion: true,
  });
  await widget.sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
  await widget.advanceTime(PLAY_MS);
  for (const [width, height] of [
    [901, 300],
    [200, 900],
    [1080, 1920],
  ] as const) {
    await widget.resize(width, height);
    expect({ width, flaws: await widget.page.evaluate(findLayoutFaults) }).toEqual({ width, flaws: [] });
  }
  expect(widget.errors).toEqual([]);
  await widget.close();
});
