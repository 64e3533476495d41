/*
 * Plays gifts to the coin flip widget and moves its time forward by fixed amounts, so that each
 * check falls into a known part of a flip. `PLATE_MS` leads to the moment when the prize is
 * readable, and `NEXT_MS` from there to the end of the turn. The tests compare what `readDisplay`
 * finds in the page with the actions that the widget has requested. One browser serves all tests,
 * and each test opens its own pages in it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { FRAME_SIZES, readTexts, findCutOffTexts } from './readTexts.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('coin_flip');
});
afterAll(() => widgetBrowser.close());

/**
 * `a1` is the action for the prize `t1`, and `a2` the one for `t2`. The tests rely on these pairs
 * when they compare the shown prize with the fired action.
 */
const query = { wg: 'ollies-stack', a1: 'tnt', a2: 'rain', t1: 'Ten push-ups', t2: 'Free skip', hold: 2000 };
/** The time until the prize is shown, in ms: entrance, toss, a pause, and the rise of the prize's plate. */
const PLATE_MS = 380 + 2500 + 60 + 140;
/** The time from then until the next flip begins, in ms. */
const NEXT_MS = 2000 + 300 + 320;

const readDisplay = async (widget: WidgetPage) => {
  const { page } = widget;
  const style = await page.locator('.body').getAttribute('style');
  // The side follows from the coin's final angle: 1980 / 180 = 11, which is odd, so 'Free skip' is
  // up. An even number of half turns gives 'Ten push-ups'. During a toss the index is usually a
  // fraction, and `side` is undefined.
  const spin = Number(/rotateX\(([-\d.]+)deg\);?$/.exec(style ?? '')?.[1]);
  return {
    ...(await readTexts(widget, { who: '.result:not(.out) .who', prize: '.result:not(.out) .plate' })),
    isHere: (await page.locator('.scene.away').count()) === 0,
    side: ['Ten push-ups', 'Free skip'][(spin / 180) % 2],
    waiting: await page.locator('.wk-waiting img').count(),
    isInGame: (await page.locator('.wk-ingame.on').count()) > 0,
  };
};

test('all copies show the same side, even one that was opened late, and the game runs one action for each flip', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'coin_flip', { query });
  const shownPrizes = new Set<string>();
  // Both prizes must come up within these six flips, or the check of `shownPrizes` at the end
  // fails.
  for (let flip = 0; flip < 6; flip++) {
    // Open another copy between two flips. Its coin still shows another side than the other coins.
    if (flip === 3) await stream.openLateCopy();
    await stream.sendGifts([gift({ sender: '<b>kayla</b>', msgId: `flip ${flip}` })], 0);
    await stream.advanceTime(PLATE_MS + 500);
    const displays = await Promise.all(stream.copies.map(readDisplay));
    const [firstDisplay] = displays;
    for (const display of displays) expect(display).toEqual(firstDisplay);
    // The plate must name the side on which the coin has landed, so the prize is compared with the
    // side read from the angle.
    expect(firstDisplay).toMatchObject({ isHere: true, prize: firstDisplay?.side, isInGame: true });
    // The sender's tags must appear as plain text. If the page took them as HTML, `innerText`
    // wouldn't contain them.
    expect(firstDisplay?.who).toMatch(/^@<b>kayla<\/b> flipped (HEADS|TAILS)$/);
    // The total grows by one for each flip, however many copies have shown it.
    expect(stream.firedActions).toHaveLength(flip + 1);
    expect(stream.firedActions[flip]?.actionId).toBe(firstDisplay?.prize === 'Free skip' ? 'rain' : 'tnt');
    shownPrizes.add(firstDisplay?.prize ?? '');
    await stream.advanceTime(NEXT_MS + 400);
    expect(await readDisplay(stream.copies[0] as WidgetPage)).toMatchObject({
      isHere: false,
      isInGame: false,
    });
  }
  expect(shownPrizes.size).toBe(2);
  expect(stream.getErrors()).toEqual([]);
});

test.each([
  ['a streak of three fires three actions if each gift counts', { per: 'gift' }, streak(3), 3],
  ['a streak of three fires one action if each combo counts', {}, streak(3), 1],
  ['without a queue, the second of two gifts fires no action', { queue: 'off' }, [gift(), gift()], 1],
  ['a test gift fires no action', {}, [gift({ test: true })], 0],
  ['a preview on Studio’s canvas fires no action', { frame: 1 }, [gift()], 0],
])('%s', async (_, settings, events, expectedCount) => {
  const widget = await widgetBrowser.open('coin_flip', { query: { ...query, ...settings } });
  for (const event of events) await widget.sendEvent('onTiktokGift', event);
  await widget.advanceTime(PLATE_MS + 10);
  expect((await readDisplay(widget)).prize).toMatch(/\w/);
  // One flip is on show and the others wait: three expected actions leave two in the queue.
  // `Math.max` covers the cases that expect no action.
  expect((await readDisplay(widget)).waiting).toBe(Math.max(0, expectedCount - 1));
  // A whole turn takes 3080 + 2620 = 5700 ms, so 6000 ms for each flip is enough. A gift that
  // fires no action is still shown, and needs one turn too.
  await widget.advanceTime(6000 * Math.max(1, expectedCount));
  expect(await widget.getActionRequests()).toHaveLength(expectedCount);
  // The preview on Studio's canvas keeps its coin visible, while the other cases must end with an
  // empty scene.
  expect(await readDisplay(widget)).toMatchObject({ isHere: 'frame' in settings, waiting: 0 });
  expect((await widget.countFramesAndAnimations(5000)).frames).toBe(0);
});

test.each([
  ['draws no frames', {}],
  ['has no pictures and sounds', { areMediaFilesMissing: true }],
  ['uses reduced motion', { hasReducedMotion: true }],
])('a copy that %s still fires the prize’s action', async (_, options) => {
  const widget = await widgetBrowser.open('coin_flip', { query: { ...query, w1: 0 }, ...options });
  // Only the first case has no options. Its replacement never runs the callback, so anything that
  // waits for a frame stays undone, and the action must not depend on it.
  if (Object.keys(options).length === 0) {
    await widget.page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
    });
  }
  await widget.sendEvent('onTiktokGift', gift());
  await widget.advanceTime(PLATE_MS + 10);
  expect(await readDisplay(widget)).toMatchObject({ prize: 'Free skip', isInGame: false });
  expect((await widget.getActionRequests()).map(({ actionId }) => actionId)).toEqual(['rain']);
  await widget.advanceTime(5000);
  expect(await readDisplay(widget)).toMatchObject({ isHere: false });
  expect(widget.errors).toEqual([]);
});

test.each(FRAME_SIZES)(
  'in a frame of %i × %i px, no text is cut off in any language',
  async (width, height) => {
    const textSelector = '.flipper, .who, .plate, .side, .prize';
    const options = { width, height, query: { t2: 'Подарок для друга', w1: 0 } };
    const cutOffTexts = await findCutOffTexts(
      widgetBrowser,
      'coin_flip',
      options,
      textSelector,
      async ({ sendEvent, advanceTime }, checkTexts) => {
        await sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_' }));
        // The waits add up: the texts are checked at 900 ms, during the toss, and at 2900 ms, just
        // after the toss ends at 380 + 2500 = 2880 ms.
        for (const ms of [900, 2000]) {
          await advanceTime(ms);
          await checkTexts();
        }
      },
    );
    expect(cutOffTexts).toEqual([]);
  },
);
