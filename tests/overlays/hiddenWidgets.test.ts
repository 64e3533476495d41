import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { prepareRestoreFromFinalState } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { QUICK_PRIZE_SETTINGS } from './quickPrizeSettings.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('auction', 'gift_vote', 'slots', 'sub_timer', 'tug_war');
});
afterAll(() => widgetBrowser.close());

const gameId = 'ollies-stack';
const firstGift = { giftId: 5655, sender: 'mia', coins: 30_000 };
const secondGift = { giftId: 5269, sender: 'lou', coins: 40_000 };

const readState = ({ page }: WidgetPage, stateFunction: string) =>
  page.evaluate(
    (functionName) => (window as unknown as Record<string, () => { state: string }>)[functionName]?.().state,
    stateFunction,
  );

describe.each([
  ['auction', '__auction', { secs: 10, gap: 30, ka: 'tnt' }, 'sold'],
  ['gift_vote', '__vote', { secs: 10, gap: 30, mode: 'coins', a1: 'tnt', a2: 'tnt' }, 'end'],
  ['tug_war', '__tug', { secs: 10, restart: 20_000, aa: 'tnt', ab: 'tnt' }, 'end'],
])('%s', (kind, stateFunction, query, endState) => {
  test.each([
    ['no other copy is open', false, 0],
    ['a younger copy is visible', true, 0],
    ['an older copy is visible', true, 1],
  ])(
    'a result that is reached while the widget is hidden appears when it is shown again, and fires once (%s)',
    async (...row) => {
      const [, isShownElsewhere, position] = row;
      const options = { query: { ...query, wg: gameId }, areMediaFilesMissing: true };
      const stream = await simulateStreamWithCopies(widgetBrowser, kind, { ...options, copyCount: 1 });
      await stream.advanceTime(1000);
      await stream.openLateCopy();
      const hiddenCopy = stream.copies[position] as WidgetPage;
      const otherCopy = stream.copies[1 - position] as WidgetPage;
      // This page replaces the hidden one when the widget is shown again. Until then, it is disconnected, so
      // that the events that it misses are kept.
      const nextCopy = await stream.openLateCopy();
      stream.disconnect(nextCopy);
      await stream.sendGifts([gift(firstGift)], 1000);
      if (!isShownElsewhere) stream.disconnect(otherCopy);
      const showAgain = await prepareRestoreFromFinalState(hiddenCopy);
      stream.copies.splice(position, 1);
      // Disconnecting the new copy again drops the events that it has missed so far: the hidden page has
      // already counted them.
      stream.disconnect(nextCopy);
      await otherCopy.sendEvent('onTiktokGift', gift(secondGift));
      await stream.advanceTime(15_000);
      expect(stream.firedActions).toHaveLength(isShownElsewhere ? 1 : 0);
      await showAgain(nextCopy, () => stream.reconnect(nextCopy));
      await stream.advanceTime(400);
      expect(await readState(nextCopy, stateFunction)).toBe(endState);
      await stream.advanceTime(15_000);
      expect(stream.firedActions).toHaveLength(1);
      expect(stream.getErrors()).toEqual([]);
    },
  );
});

/**
 * Imitates what a browser does with a silent page while the streaming software shows another scene. The page
 * draws no frames. Timers run only once a minute if they are part of a chain of at least five timers, each of
 * which has set the next one.
 */
const throttlePage = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true });
    window.requestAnimationFrame = () => 1;
    const setNativeTimeout = window.setTimeout as (step: () => void, ms: number) => number;
    let currentDepth = 0;
    const setSlowTimeout = (step: () => void, ms = 0): number => {
      const now = performance.now();
      const timerDepth = currentDepth + 1;
      const run = (): void => {
        currentDepth = timerDepth;
        step();
        currentDepth = 0;
      };
      return setNativeTimeout(run, timerDepth < 5 ? ms : 60_000 * Math.ceil((now + ms) / 60_000) - now);
    };
    Object.assign(window, { setTimeout: setSlowTimeout });
  });

test.each([
  ['slots', 'six prizes run', QUICK_PRIZE_SETTINGS, 6, 36],
  ['sub_timer', 'a subathon ends', { wg: gameId, start: 80, coin: 0, ea: 'tnt' }, 1, 22],
  ['gift_vote', 'a vote ends', { wg: gameId, secs: 20, gap: 30, a1: 'tnt', a2: 'tnt' }, 1, 22],
])('%s: %s on time while the streaming software shows another scene', async (...row) => {
  const [kind, , query, count, seconds] = row;
  const stream = await simulateStreamWithCopies(widgetBrowser, kind, {
    query,
    areMediaFilesMissing: true,
    copyCount: 1,
  });
  await throttlePage(stream.copies[0] as WidgetPage);
  await stream.sendGifts(Array.from({ length: count }, () => gift(firstGift)));
  await stream.advanceTime(1000 * seconds);
  expect(stream.firedActions).toHaveLength(count);
});
