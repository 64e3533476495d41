/*
 * Checks the widget that opens a case and lets a strip of cards run past a marker until it stops
 * at the prize. `readDisplay` compares what the viewer sees, the card under the marker, with the
 * prize on the banner, and `findLayoutFaults` measures the texts inside the page. The waiting
 * times are built from `PLAY_MS`, which has to match `QUICK_SETTINGS` and the widget's own fixed
 * phases.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('case_open');
});
afterAll(() => widgetBrowser.close());

/**
 * `spin` is the 1200 in `PLAY_MS`, so both must be changed together.
 */
const QUICK_SETTINGS = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/**
 * The time until the winner is shown, in ms: entrance, opening chest, moving cards, and the recoil at their
 * end.
 */
const PLAY_MS = 340 + 1000 + 1200 + 480;

/**
 * Finds the card by its position on screen, not by its index, so a strip that stops beside the
 * right card is noticed. `prize` is undefined while the banner isn't up.
 */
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

test('all copies stop at the same point of the same card, which shows the prize', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'case_open', {
    query: QUICK_SETTINGS,
    width: 900,
    height: 300,
  });
  for (let round = 0; round < 3; round++) {
    await stream.sendGifts([gift()]);
    await stream.advanceTime(PLAY_MS + 100);
    const [firstDisplay, secondDisplay] = await Promise.all(stream.copies.map(readDisplay));
    // The copies are compared only after this check. Otherwise, two empty displays would count as
    // equal.
    expect(firstDisplay?.prize).toMatch(/\w/);
    expect(firstDisplay?.cardText).toBe(firstDisplay?.prize);
    // Includes the transform of the strip, so the copies must stop at the same offset, not just on
    // the same card.
    expect(secondDisplay).toEqual(firstDisplay);
    // Longer than the `hold` of 800 ms, so that the next round starts after the result is gone.
    await stream.advanceTime(1200);
  }
});

test('without a chest, the cards start to move immediately', async () => {
  const widget = await widgetBrowser.open('case_open', { query: { ...QUICK_SETTINGS, chest: 'off' } });
  await widget.sendEvent('onTiktokGift', gift());
  // Leaves out the 1000 ms for the opening chest: the action must be requested within 2,020 ms
  // instead of 3,020.
  await widget.advanceTime(PLAY_MS - 1000);
  expect(await widget.getActionRequests()).toHaveLength(1);
});

/** Runs in the page. Returns the names of elements that are cut off, leave the frame or are covered. */
const findLayoutFaults = async (): Promise<string[]> => {
  // Text widths change when the fonts arrive, so nothing is measured before.
  await document.fonts.ready;
  // Jumps to the final positions. `finish` throws for an endless animation, so none may be running
  // here.
  for (const animation of document.getAnimations()) animation.finish();
  const elements = [...document.querySelectorAll<HTMLElement>('.title, .stand, .who, .plate, .tier, .prize')];
  const boxes = elements.map((element) => ({ element, box: element.getBoundingClientRect() }));
  // One pixel of difference is allowed, because `scrollWidth` and `clientWidth` are rounded.
  const cutOffBoxes = boxes.filter(
    ({ element, box }) =>
      (element.scrollWidth > element.clientWidth + 1 && element.matches('.who, .tier, .prize, .title')) ||
      box.left < 0 ||
      box.top < 0 ||
      box.right > innerWidth ||
      box.bottom > innerHeight,
  );
  const rows = boxes.filter(({ element }) => element.matches('.title, .stand, .who, .plate'));
  // `slice(1)` shifts the index, so `rows[i]` is the row before `box`. If that row ends at 100, a
  // row starting at 99 passes and one at 98 is reported.
  const coveredRows = rows.slice(1).filter(({ box }, i) => (rows[i]?.box.bottom ?? 0) > box.top + 1);
  return [
    ...cutOffBoxes.map(({ element }) => `${element.className} is cut off`),
    ...coveredRows.map(({ element }) => `${element.className} is hidden`),
  ];
};

test.each(LANGUAGE_CODES)('in %s, all texts fit and don’t overlap, in frames of all sizes', async (lang) => {
  const widget = await widgetBrowser.open('case_open', {
    // Only the rarest of the three prizes can win.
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
    // `width` is part of both objects only so that a failure shows which frame it belongs to.
    expect({ width, faults: await widget.page.evaluate(findLayoutFaults) }).toEqual({ width, faults: [] });
  }
  expect(widget.errors).toEqual([]);
  await widget.close();
});
