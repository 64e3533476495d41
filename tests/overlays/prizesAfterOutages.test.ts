import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift } from './gifts.ts';
import { moveStateToNewPage, prepareRestoreFromFinalState } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies, type SimulatedStream } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { QUICK_PRIZE_SETTINGS } from './quickPrizeSettings.ts';

const KINDS = ['wheel', 'slots', 'plinko', 'case_open', 'coin_flip'];

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser(...KINDS);
});
afterAll(() => widgetBrowser.close());

type Stream = Awaited<ReturnType<typeof simulateStreamWithCopies>>;
type Step = GiftEvent | ((stream: Stream) => unknown);

/** What happens in a test, with the time of each step in seconds. */
type Timeline = readonly (readonly [second: number, step: Step])[];

const disconnectLast: Step = ({ disconnect, copies }) => disconnect(copies.at(-1)!);
const reconnectLast: Step = ({ reconnect, copies }) => reconnect(copies.at(-1)!);
const openLate: Step = ({ openLateCopy }) => openLateCopy();

const repeatGift = (seconds: number, endSecond: number, fields: Partial<GiftEvent> = {}): Timeline =>
  Array.from({ length: Math.floor(endSecond / seconds) }, (_, i) => [
    i * seconds,
    gift({ msgId: `gift${i}`, ...fields }),
  ]);

const playTimeline = async (kind: string, timeline: Timeline, options: object): Promise<SimulatedStream> => {
  const stream = await simulateStreamWithCopies(widgetBrowser, kind, {
    query: QUICK_PRIZE_SETTINGS,
    areMediaFilesMissing: true,
    responseIntervalMs: 4000,
    ...options,
  });
  // The page draws nothing, so that the prizes depend on the clock alone.
  const stopDrawing = ({ page }: WidgetPage) =>
    page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
      document.documentElement.style.display = 'none';
    });
  await Promise.all(stream.copies.map(stopDrawing));
  let now = 0;
  for (const [second, step] of timeline.toSorted(([a], [b]) => a - b)) {
    if (second > now) await stream.advanceTime(1000 * (second - now));
    now = Math.max(now, second);
    if (typeof step === 'function') await step(stream);
    else await stream.sendEvent('onTiktokGift', step);
  }
  await stream.advanceTime(60_000);
  expect(stream.getErrors()).toEqual([]);
  return stream;
};

const getKeys = ({ firedActions }: SimulatedStream): string[] =>
  firedActions.map(({ key = '' }) => key).toSorted();

describe.each(KINDS)('%s', (kind) => {
  test.each<[string, Timeline, Timeline, object]>([
    [
      'the only copy is disconnected for two minutes',
      repeatGift(8, 160),
      [
        [10, disconnectLast],
        [130, reconnectLast],
      ],
      { copyCount: 1 },
    ],
    [
      'one of two copies is disconnected while many gifts come',
      repeatGift(2, 50),
      [
        [12, disconnectLast],
        [36, reconnectLast],
      ],
      {},
    ],
    [
      'a gift that counts a thousand times comes while the copy is disconnected',
      [
        [0, gift({ msgId: 'one' })],
        [10, gift({ msgId: 'many', count: 1000 })],
      ],
      [
        [5, disconnectLast],
        [30, reconnectLast],
      ],
      { copyCount: 1, query: { ...QUICK_PRIZE_SETTINGS, per: 'gift' } },
    ],
  ])('the game runs the same prizes as usual when %s', async (_, gifts, outages, options) => {
    const [expectedStream, actualStream] = await Promise.all([
      playTimeline(kind, gifts, options),
      playTimeline(kind, [...gifts, ...outages], options),
    ]);
    expect(expectedStream.firedActions.length).toBeGreaterThan(1);
    expect(getKeys(actualStream)).toEqual(getKeys(expectedStream));
  });

  test.each([1, 2])(
    'if a copy loses its connection during an animation, for 65 s or for 4 minutes, the prize runs once (copies: %i)',
    async (copyCount) => {
      const [firstGift, secondGift] = [gift(), gift()];
      const timeline: Timeline = [
        [0, firstGift],
        [1, disconnectLast],
        [66, reconnectLast],
        [100, secondGift],
        [101, disconnectLast],
        [341, reconnectLast],
      ];
      const { firedActions } = await playTimeline(kind, timeline, { copyCount });
      expect(firedActions.map(({ key }) => key?.split(':')[2])).toEqual(
        [firstGift, secondGift].map(({ msgId }) => `${msgId}#0`),
      );
    },
  );

  test('after a changed setting, the new pages continue the current show and the waiting ones, and each prize runs once', async () => {
    const stream = await simulateStreamWithCopies(widgetBrowser, kind, {
      query: QUICK_PRIZE_SETTINGS,
      hasReducedMotion: true,
      areMediaFilesMissing: true,
    });
    const gifts = [gift(), gift(), gift()];
    await stream.sendGifts(gifts, 500);
    const secondCopy = stream.copies[1]!;
    // Disconnect the second copy. It doesn't receive the reply that the game has run the first prize, and
    // goes on requesting this prize.
    stream.disconnect(secondCopy);
    while (stream.firedActions.length === 0) await stream.advanceTime(400);
    for (const [i, oldPage] of [...stream.copies].entries()) {
      const nextPage = await widgetBrowser.open(kind, {
        query: { ...QUICK_PRIZE_SETTINGS, vol: 10 },
        hasReducedMotion: true,
        areMediaFilesMissing: true,
      });
      await moveStateToNewPage(oldPage, nextPage);
      stream.copies[i] = nextPage;
    }
    await stream.sendGifts([gift({ msgId: 'last' })], 40_000);
    expect(stream.firedActions.map(({ key }) => key?.split(':')[2])).toEqual(
      [...gifts.map(({ msgId }) => msgId), 'last'].map((name) => `${name}#0`),
    );
    expect(new Set(stream.firedActions.map(({ key }) => key?.split(':')[1])).size).toBe(2);
    expect(stream.getErrors()).toEqual([]);
  });

  test.each([
    ['both copies are hidden for ten seconds', [0, 1], 10],
    ['one copy is hidden until the launcher has forgotten which prizes have run', [1], 16 * 60],
  ])('each prize that viewers have paid for runs once, even if %s', async (_, hiddenIndexes, seconds) => {
    const options = { query: QUICK_PRIZE_SETTINGS, hasReducedMotion: true, areMediaFilesMissing: true };
    const stream = await simulateStreamWithCopies(widgetBrowser, kind, {
      ...options,
      responseIntervalMs: 2000,
    });
    const gifts = [gift(), gift(), gift(), gift()];
    await stream.sendGifts(gifts, 100);
    while (stream.firedActions.length === 0) await stream.advanceTime(400);
    expect(stream.firedActions.length).toBeLessThan(gifts.length);
    const showAgainCallbacks = await Promise.all(
      hiddenIndexes.map(async (i) => {
        const showAgain = await prepareRestoreFromFinalState(stream.copies[i]!);
        const nextPage = await widgetBrowser.open(kind, options);
        stream.copies[i] = nextPage;
        stream.disconnect(nextPage);
        return () => showAgain(nextPage, () => stream.reconnect(nextPage));
      }),
    );
    await stream.advanceTime(1000 * seconds);
    for (const showAgain of showAgainCallbacks) await showAgain();
    await stream.advanceTime(40_000);
    expect(stream.firedActions.map(({ key }) => key?.split(':')[2])).toEqual(
      gifts.map(({ msgId }) => `${msgId}#0`),
    );
    expect(stream.getErrors()).toEqual([]);
  });

  test('every prize that a copy shows has run, even on a copy that opens late during a rush of gifts', async () => {
    const stream = await playTimeline(kind, [...repeatGift(1, 15, { count: 9 }), [8, openLate]], {
      query: { ...QUICK_PRIZE_SETTINGS, per: 'gift' },
    });
    const firedKeys = getKeys(stream);
    for (const { getActionRequests } of stream.copies)
      expect(firedKeys).toEqual(expect.arrayContaining((await getActionRequests()).map(({ key }) => key)));
  });
});
