import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift } from './gifts.ts';
import { replacePage, hide } from './replacePage.ts';
import { simulateStream, type SimulatedStream } from './simulateStream.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { QUICK_PRIZE_SETTINGS } from './quickPrizeSettings.ts';

const KINDS = ['wheel', 'slots', 'plinko', 'case_open', 'coin_flip'];

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser(...KINDS);
});
afterAll(() => widgetBrowser.close());

type Stream = Awaited<ReturnType<typeof simulateStream>>;
type Step = GiftEvent | ((stream: Stream) => unknown);

/** What happens at which second. */
type Timeline = readonly (readonly [second: number, step: Step])[];

const disconnectLast: Step = ({ disconnect: cut, copies }) => cut(copies.at(-1)!);
const reconnectLast: Step = ({ reconnect: mend, copies }) => mend(copies.at(-1)!);
const openLateCopy: Step = ({ openLateCopy: openLate }) => openLate();

const repeatGift = (seconds: number, endSecond: number, fields: Partial<GiftEvent> = {}): Timeline =>
  Array.from({ length: Math.floor(endSecond / seconds) }, (_, i) => [
    i * seconds,
    gift({ msgId: `gift${i}`, ...fields }),
  ]);

const playTimeline = async (kind: string, timeline: Timeline, options: object): Promise<SimulatedStream> => {
  const stream = await simulateStream(widgetBrowser, kind, {
    query: QUICK_PRIZE_SETTINGS,
    hasNoMedia: true,
    responseIntervalMs: 4000,
    ...options,
  });
  // Nobody looks: prizes come by the clock.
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

const getKeys = ({ firedActions }: SimulatedStream): string[] => firedActions.map(({ key = '' }) => key).toSorted();

describe.each(KINDS)('%s', (kind) => {
  test.each<[string, Timeline, Timeline, object]>([
    [
      'the only source is cut for two minutes',
      repeatGift(8, 160),
      [
        [10, disconnectLast],
        [130, reconnectLast],
      ],
      { count: 1 },
    ],
    [
      'one of two is cut in a rush',
      repeatGift(2, 50),
      [
        [12, disconnectLast],
        [36, reconnectLast],
      ],
      {},
    ],
    [
      'a gift of a thousand counts comes during a cut',
      [
        [0, gift({ msgId: 'one' })],
        [10, gift({ msgId: 'many', count: 1000 })],
      ],
      [
        [5, disconnectLast],
        [30, reconnectLast],
      ],
      { count: 1, query: { ...QUICK_PRIZE_SETTINGS, per: 'gift' } },
    ],
  ])('the game runs the same prizes when %s', async (_, gifts, outages, options) => {
    const [expectedStream, actualStream] = await Promise.all([
      playTimeline(kind, gifts, options),
      playTimeline(kind, [...gifts, ...outages], options),
    ]);
    expect(expectedStream.firedActions.length).toBeGreaterThan(1);
    expect(getKeys(actualStream)).toEqual(getKeys(expectedStream));
  });

  test.each([1, 2])(
    'a prize in the air when a line goes for 65 s or 4 minutes runs once, of %i',
    async (count) => {
      const [firstGift, secondGift] = [gift(), gift()];
      const timeline: Timeline = [
        [0, firstGift],
        [1, disconnectLast],
        [66, reconnectLast],
        [100, secondGift],
        [101, disconnectLast],
        [341, reconnectLast],
      ];
      const { firedActions } = await playTimeline(kind, timeline, { count });
      expect(firedActions.map(({ key }) => key?.split(':')[2])).toEqual(
        [firstGift, secondGift].map(({ msgId }) => `${msgId}#0`),
      );
    },
  );

  test('with another setting, what runs or waits is played there, and each prize runs once', async () => {
    const stream = await simulateStream(widgetBrowser, kind, { query: QUICK_PRIZE_SETTINGS, hasReducedMotion: true, hasNoMedia: true });
    const gifts = [gift(), gift(), gift()];
    await stream.sendGifts(gifts, 500);
    const secondCopy = stream.copies[1]!;
    // The first prize runs for the other source, and this one still asks for it.
    stream.disconnect(secondCopy);
    while (stream.firedActions.length === 0) await stream.advanceTime(400);
    for (const [i, oldPage] of [...stream.copies].entries()) {
      const nextPage = await widgetBrowser.open(kind, {
        query: { ...QUICK_PRIZE_SETTINGS, vol: 10 },
        hasReducedMotion: true,
        hasNoMedia: true,
      });
      await replacePage(oldPage, nextPage);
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
    ['both sources for ten seconds', [0, 1], 10],
    ['one source until the launcher has forgotten what it ran for the other', [1], 16 * 60],
  ])('hidden from %s, each prize that viewers have paid runs once', async (_, hiddenIndexes, seconds) => {
    const options = { query: QUICK_PRIZE_SETTINGS, isStill: true, isBare: true };
    const stream = await simulateStream(widgetBrowser, kind, { ...options, responseIntervalMs: 2000 });
    const gifts = [gift(), gift(), gift(), gift()];
    await stream.sendGifts(gifts, 100);
    while (stream.firedActions.length === 0) await stream.advanceTime(400);
    expect(stream.firedActions.length).toBeLessThan(gifts.length);
    const showAgainCallbacks = await Promise.all(
      hiddenIndexes.map(async (i) => {
        const showAgain = await hide(stream.copies[i]!);
        const nextPage = await widgetBrowser.open(kind, options);
        stream.copies[i] = nextPage;
        stream.disconnect(nextPage);
        return () => showAgain(nextPage, () => stream.reconnect(nextPage));
      }),
    );
    await stream.advanceTime(1000 * seconds);
    for (const showAgain of showAgainCallbacks) await showAgain();
    await stream.advanceTime(40_000);
    expect(stream.firedActions.map(({ key }) => key?.split(':')[2])).toEqual(gifts.map(({ msgId }) => `${msgId}#0`));
    expect(stream.getErrors()).toEqual([]);
  });

  test('every winner that a source shows has run, also one that opens late in a rush', async () => {
    const stream = await playTimeline(kind, [...repeatGift(1, 15, { count: 9 }), [8, openLateCopy]], {
      query: { ...QUICK_PRIZE_SETTINGS, per: 'gift' },
    });
    const firedKeys = getKeys(stream);
    for (const { getFireRequests } of stream.copies)
      expect(firedKeys).toEqual(expect.arrayContaining((await getFireRequests()).map(({ key }) => key)));
  });
});
