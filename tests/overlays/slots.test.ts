import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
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

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const query = (selector: string) => document.querySelector<HTMLElement>(selector);
    return {
      isHere: !query('.slots')?.classList.contains('away'),
      prize: query('.payout.up .prize')?.textContent,
      who: query('.who.on bdi')?.textContent,
      isInGame: query('.wk-ingame')?.classList.contains('on'),
    };
  });

/** The symbols as they stand on the drums. */
const reels = ({ page }: WidgetPage) =>
  page.evaluate(() => [...document.querySelectorAll('canvas')].slice(0, 3).map((reel) => reel.toDataURL()));

test('every surface shows one prize, and the game runs it once', async () => {
  const stream = await openOnStream(overlays, 'slots', { query: { ...QUICK, hold: 1500 } });
  const [first, second] = stream.surfaces as [WidgetPage, WidgetPage];
  await stream.give([gift({ sender: '<b>kayla</b>' })]);
  await stream.pass(PLAY_MS + 400);
  expect(stream.ran).toHaveLength(1);
  expect(await look(first)).toMatchObject({ isHere: true, who: '@<b>kayla</b>', isInGame: true });
  expect(await look(second)).toEqual(await look(first));
  expect(await reels(second)).toEqual(await reels(first));
  await stream.pass(1600);
  expect(await look(first)).toMatchObject({ isHere: false, isInGame: false });

  // One that comes late has missed what lies beside the payline, but neither prize nor action.
  const late = await stream.openLate();
  await stream.give([gift({ sender: 'mia' })]);
  await stream.pass(PLAY_MS + 400);
  expect(await look(late)).toEqual(await look(first));
  expect(stream.ran).toHaveLength(2);
  expect(stream.errors()).toEqual([]);
});

test('without a running game the same show plays, and no chip promises anything', async () => {
  const stream = await openOnStream(overlays, 'slots', { query: { ...QUICK, hold: 1500 }, game: null });
  await stream.give([gift()]);
  await stream.pass(PLAY_MS + 400);
  expect(await look(stream.surfaces[0]!)).toMatchObject({
    prize: expect.stringMatching(/\w/),
    isInGame: false,
  });
  expect(stream.ran).toEqual([]);
});

test.each([
  ['a streak of three, counted by gift', { per: 'gift' }, streak(3), 3],
  ['a streak of three, counted by combo', {}, streak(3), 1],
  ['ten gifts at once, of which eight can wait', { per: 'gift' }, [gift({ count: 10 })], 9],
  ['two gifts without a queue', { queue: 'off' }, [gift(), gift()], 1],
  ['no lever', { lever: 'off' }, [gift()], 1],
  ['a test gift', {}, [gift({ test: true })], 0],
  ['a gift on Studio’s canvas', { frame: 1 }, [gift()], 0],
])('%s', async (_, query, events, fires) => {
  const slots = await overlays.open('slots', { query: { ...QUICK, ...query }, isBare: true });
  for (const event of events) await slots.say('onTiktokGift', event);
  await slots.pass(PLAY_MS);
  expect((await look(slots)).prize).toMatch(/\w/);
  await slots.pass(3800 * Math.max(1, fires));
  expect(await slots.fires()).toHaveLength(fires);
  expect(await look(slots)).toMatchObject({ isHere: 'frame' in query });
  expect(slots.errors).toEqual([]);
});

test('a surface that draws no frame still pays out', async () => {
  const slots = await overlays.open('slots', { query: QUICK });
  await slots.page.evaluate(() => {
    window.requestAnimationFrame = () => 1;
  });
  await slots.say('onTiktokGift', gift());
  await slots.pass(PLAY_MS);
  expect(await slots.fires()).toHaveLength(1);
});

test('between its moments the machine costs nothing', async () => {
  const { say, costOf } = await overlays.open('slots', { query: QUICK });
  await say('onTiktokGift', gift());
  expect((await costOf(PLAY_MS + 800 + 3000)).frames).toBeGreaterThan(100);
  expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
});

const resize = async ({ page }: WidgetPage, width: number, height: number): Promise<void> => {
  const resized = page.evaluate(
    () => new Promise<void>((heard) => window.addEventListener('resize', () => heard(), { once: true })),
  );
  await page.setViewportSize({ width, height });
  await resized;
};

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

test.each(['ca', 'de', 'en', 'es', 'fr', 'id', 'it', 'ja', 'pt', 'ru', 'tr', 'zh'])(
  'in %s the jackpot has its place, at every size',
  async (lang) => {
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
      await resize(slots, width, height);
      if (width > 1) expect({ width, flaws: await slots.page.evaluate(flaws) }).toEqual({ width, flaws: [] });
    }
    expect(slots.errors).toEqual([]);
    await slots.page.context().close();
  },
);
