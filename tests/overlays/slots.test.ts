import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('slots');
});
afterAll(() => overlays.close());

const QUICK = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/** Entrance, coin and lever, then the longest spin */
const PLAY_MS = 380 + 560 + 220 + 1200 + 675;

/** The symbols as they stand on the drums. */
const reels = ({ page }: WidgetPage) =>
  page.evaluate(() => [...document.querySelectorAll('canvas')].slice(0, 3).map((reel) => reel.toDataURL()));

test('two surfaces that have seen the same stand on the same symbols', async () => {
  const stream = await openOnStream(overlays, 'slots', { query: QUICK, isSeen: true });
  // The symbols' pictures are there.
  for (const surface of stream.surfaces) {
    await expect.poll(async () => new Set(await reels(surface)).size).toBeGreaterThan(1);
  }
  for (let pull = 0; pull < 2; pull++) {
    await stream.give([gift()]);
    await stream.pass(PLAY_MS + 400);
    const [first, second] = await Promise.all(stream.surfaces.map(reels));
    expect(new Set(first).size).toBeGreaterThan(1);
    expect(second).toEqual(first);
    await stream.pass(2000);
  }
});

test('a gift that calls the machine back as it leaves plays without the advertisement', async () => {
  const slots = await overlays.open('slots', { query: QUICK });
  await slots.say('onTiktokGift', gift());
  const has = (selector: string) => slots.page.locator(selector).count();
  await expect
    .poll(
      async () => {
        await slots.pass(50);
        return has('.slots.away .payout.up');
      },
      { interval: 1 },
    )
    .toBe(1);
  await slots.say('onTiktokGift', gift());
  await slots.pass(1000);
  expect(await has('.who.on')).toBe(1);
  expect(await has('.idle.on')).toBe(0);
});

test('without a lever the reels start by themselves', async () => {
  const slots = await overlays.open('slots', { query: { ...QUICK, lever: 'off' } });
  await slots.say('onTiktokGift', gift());
  await slots.pass(PLAY_MS - 660);
  expect(await slots.fires()).toHaveLength(1);
});

/** Texts that are cut off, or machines that leave their frame. */
const flaws = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const each of document.getAnimations()) each.finish();
  return [
    ...document.querySelectorAll<HTMLElement>(
      '.sign, .prize > span, .idle .wk-line, .cab, .knob, .slam > div',
    ),
  ]
    .filter((part) => part.offsetParent)
    .filter((part) => {
      const box = part.getBoundingClientRect();
      const isCut = part.scrollWidth > part.clientWidth + 1;
      return isCut || box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
    })
    .map((part) => part.className);
};

test.each(LANGUAGE_CODES)('in %s the jackpot has its place, at every size', async (lang) => {
  const slots = await overlays.open('slots', {
    query: { ...QUICK, lang, title: 'Lucky Spin', w1: 0, w2: 0.001, w3: 0.01 },
    isStill: true,
    width: 600,
    height: 560,
  });
  await slots.say('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
  await slots.pass(PLAY_MS);
  for (const [width, height] of [
    [200, 900],
    [1080, 1920],
    [1, 1],
  ] as const) {
    await slots.resize(width, height);
    if (width > 1) expect({ width, flaws: await slots.page.evaluate(flaws) }).toEqual({ width, flaws: [] });
  }
  expect(slots.errors).toEqual([]);
  await slots.close();
});
