import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift } from './gifts.ts';
import { handOver, hide } from './handOver.ts';
import { openOnStream, type OnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { QUICK_PRIZES } from './quickPrizes.ts';

const KINDS = ['wheel', 'slots', 'plinko', 'case_open', 'coin_flip'];

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays(...KINDS);
});
afterAll(() => overlays.close());

type Stream = Awaited<ReturnType<typeof openOnStream>>;
type Step = GiftEvent | ((stream: Stream) => unknown);

/** What happens at which second. */
type Evening = readonly (readonly [second: number, step: Step])[];

const cut: Step = ({ cut, surfaces }) => cut(surfaces.at(-1)!);
const mend: Step = ({ mend, surfaces }) => mend(surfaces.at(-1)!);
const openLate: Step = ({ openLate }) => openLate();

const every = (seconds: number, until: number, given: Partial<GiftEvent> = {}): Evening =>
  Array.from({ length: Math.floor(until / seconds) }, (_, i) => [
    i * seconds,
    gift({ msgId: `gift${i}`, ...given }),
  ]);

const play = async (kind: string, evening: Evening, options: object): Promise<OnStream> => {
  const stream = await openOnStream(overlays, kind, {
    query: QUICK_PRIZES,
    isBare: true,
    answerMs: 4000,
    ...options,
  });
  // Nobody looks: prizes come by the clock.
  const leaveOutLooks = ({ page }: WidgetPage) =>
    page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
      document.documentElement.style.display = 'none';
    });
  await Promise.all(stream.surfaces.map(leaveOutLooks));
  let now = 0;
  for (const [second, step] of evening.toSorted(([a], [b]) => a - b)) {
    if (second > now) await stream.pass(1000 * (second - now));
    now = Math.max(now, second);
    if (typeof step === 'function') await step(stream);
    else await stream.say('onTiktokGift', step);
  }
  await stream.pass(60_000);
  expect(stream.errors()).toEqual([]);
  return stream;
};

const keysOf = ({ ran }: OnStream): string[] => ran.map(({ key = '' }) => key).toSorted();

describe.each(KINDS)('%s', (kind) => {
  test.each<[string, Evening, Evening, object]>([
    [
      'the only source is cut for two minutes',
      every(8, 160),
      [
        [10, cut],
        [130, mend],
      ],
      { count: 1 },
    ],
    [
      'one of two is cut in a rush',
      every(2, 50),
      [
        [12, cut],
        [36, mend],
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
        [5, cut],
        [30, mend],
      ],
      { count: 1, query: { ...QUICK_PRIZES, per: 'gift' } },
    ],
  ])('the game runs the same prizes when %s', async (_, gifts, trouble, options) => {
    const [calm, troubled] = await Promise.all([
      play(kind, gifts, options),
      play(kind, [...gifts, ...trouble], options),
    ]);
    expect(calm.ran.length).toBeGreaterThan(1);
    expect(keysOf(troubled)).toEqual(keysOf(calm));
  });

  test.each([1, 2])(
    'a prize in the air when a line goes for 65 s or 4 minutes runs once, of %i',
    async (count) => {
      const [first, second] = [gift(), gift()];
      const evening: Evening = [
        [0, first],
        [1, cut],
        [66, mend],
        [100, second],
        [101, cut],
        [341, mend],
      ];
      const { ran } = await play(kind, evening, { count });
      expect(ran.map(({ key }) => key?.split(':')[2])).toEqual(
        [first, second].map(({ msgId }) => `${msgId}#0`),
      );
    },
  );

  test('with another setting, what runs or waits is played there, and each prize runs once', async () => {
    const stream = await openOnStream(overlays, kind, { query: QUICK_PRIZES, isStill: true, isBare: true });
    const gifts = [gift(), gift(), gift()];
    await stream.give(gifts, 500);
    const second = stream.surfaces[1]!;
    // The first prize runs for the other source, and this one still asks for it.
    stream.cut(second);
    while (stream.ran.length === 0) await stream.pass(400);
    for (const [i, old] of [...stream.surfaces].entries()) {
      const next = await overlays.open(kind, {
        query: { ...QUICK_PRIZES, vol: 10 },
        isStill: true,
        isBare: true,
      });
      await handOver(old, next);
      stream.surfaces[i] = next;
    }
    await stream.give([gift({ msgId: 'last' })], 40_000);
    expect(stream.ran.map(({ key }) => key?.split(':')[2])).toEqual(
      [...gifts.map(({ msgId }) => msgId), 'last'].map((name) => `${name}#0`),
    );
    expect(new Set(stream.ran.map(({ key }) => key?.split(':')[1])).size).toBe(2);
    expect(stream.errors()).toEqual([]);
  });

  test.each([
    ['both sources for ten seconds', [0, 1], 10],
    ['one source until the launcher has forgotten what it ran for the other', [1], 16 * 60],
  ])('hidden from %s, each prize that viewers have paid runs once', async (_, hidden, seconds) => {
    const options = { query: QUICK_PRIZES, isStill: true, isBare: true };
    const stream = await openOnStream(overlays, kind, { ...options, answerMs: 2000 });
    const gifts = [gift(), gift(), gift(), gift()];
    await stream.give(gifts, 100);
    while (stream.ran.length === 0) await stream.pass(400);
    expect(stream.ran.length).toBeLessThan(gifts.length);
    const returns = await Promise.all(
      hidden.map(async (i) => {
        const comeBack = await hide(stream.surfaces[i]!);
        const next = await overlays.open(kind, options);
        stream.surfaces[i] = next;
        stream.cut(next);
        return () => comeBack(next, () => stream.mend(next));
      }),
    );
    await stream.pass(1000 * seconds);
    for (const comeBack of returns) await comeBack();
    await stream.pass(40_000);
    expect(stream.ran.map(({ key }) => key?.split(':')[2])).toEqual(gifts.map(({ msgId }) => `${msgId}#0`));
    expect(stream.errors()).toEqual([]);
  });

  test('every winner that a source shows has run, also one that opens late in a rush', async () => {
    const stream = await play(kind, [...every(1, 15, { count: 9 }), [8, openLate]], {
      query: { ...QUICK_PRIZES, per: 'gift' },
    });
    const ran = keysOf(stream);
    for (const { fires } of stream.surfaces)
      expect(ran).toEqual(expect.arrayContaining((await fires()).map(({ key }) => key)));
  });
});
