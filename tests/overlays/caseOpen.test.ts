import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('case_open');
});
afterAll(() => overlays.close());

const QUICK = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/** Entrance, chest, run, and the spring back */
const PLAY_MS = 340 + 1000 + 1200 + 480;

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const query = (selector: string) => document.querySelector<HTMLElement>(selector);
    const marker = (query('.marker')?.getBoundingClientRect().left ?? 0) + 1.5;
    const under = [...document.querySelectorAll<HTMLElement>('.card')].find((card) => {
      const { left, right } = card.getBoundingClientRect();
      return left <= marker && marker <= right;
    });
    return {
      isHere: !query('.case')?.classList.contains('away'),
      prize: query('.banner.up .prize')?.textContent,
      who: query('.banner.up .who')?.textContent,
      isInGame: query('.wk-ingame')?.classList.contains('on'),
      under: under?.textContent,
      strip: query('.strip')?.style.transform,
    };
  });

test('every surface stops at one point of one card, and the game runs its prize once', async () => {
  const stream = await openOnStream(overlays, 'case_open', {
    query: { ...QUICK, hold: 1500 },
    width: 900,
    height: 300,
  });
  const [first, second] = stream.surfaces as [WidgetPage, WidgetPage];
  await stream.give([gift({ sender: '<b>kayla</b>' })]);
  await stream.pass(PLAY_MS + 400);
  const seen = await look(first);
  expect(seen).toMatchObject({ isHere: true, who: '@<b>kayla</b> opened it', isInGame: true });
  expect(seen.under).toBe(seen.prize);
  expect(await look(second)).toEqual(seen);
  expect(stream.ran).toHaveLength(1);
  await stream.pass(1600);
  expect(await look(first)).toMatchObject({ isHere: false, isInGame: false });

  const late = await stream.openLate();
  await stream.give([gift({ sender: 'mia' })]);
  await stream.pass(PLAY_MS + 400);
  expect(await look(late)).toEqual(await look(first));
  expect(stream.ran).toHaveLength(2);
  expect(stream.errors()).toEqual([]);
});

test.each([
  ['a streak of three, counted by gift', { per: 'gift' }, streak(3), 3],
  ['a streak of three, counted by combo', {}, streak(3), 1],
  ['two gifts without a queue', { queue: 'off' }, [gift(), gift()], 1],
  ['no chest', { chest: 'off' }, [gift()], 1],
  ['a test gift', {}, [gift({ test: true })], 0],
  ['a gift on Studio’s canvas', { frame: 1 }, [gift()], 0],
])('%s', async (_, query, events, fires) => {
  const page = await overlays.open('case_open', { query: { ...QUICK, ...query }, isBare: true });
  for (const event of events) await page.say('onTiktokGift', event);
  await page.pass('chest' in query ? PLAY_MS - 1000 : PLAY_MS);
  const seen = await look(page);
  expect(seen.prize).toMatch(/\w/);
  expect(seen.under).toBe(seen.prize);
  await page.pass(3600 * Math.max(1, fires));
  expect(await page.fires()).toHaveLength(fires);
  expect(await look(page)).toMatchObject({ isHere: 'frame' in query });
  expect(page.errors).toEqual([]);
});

test('a surface that draws no frame still pays out', async () => {
  const page = await overlays.open('case_open', { query: QUICK });
  await page.page.evaluate(() => {
    window.requestAnimationFrame = () => 1;
  });
  await page.say('onTiktokGift', gift());
  await page.pass(PLAY_MS);
  expect(await page.fires()).toHaveLength(1);
});

test('between its moments the case costs nothing', async () => {
  const { say, costOf } = await overlays.open('case_open', { query: QUICK });
  await say('onTiktokGift', gift());
  expect((await costOf(PLAY_MS + 800 + 3000)).frames).toBeGreaterThan(80);
  expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
});

/** Texts that are cut off, leave the frame or lie on one another. */
const flaws = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const each of document.getAnimations()) each.finish();
  const parts = [...document.querySelectorAll<HTMLElement>('.title, .stand, .who, .plate, .tier, .prize')];
  const boxes = parts.map((part) => ({ part, box: part.getBoundingClientRect() }));
  const out = boxes.filter(
    ({ part, box }) =>
      (part.scrollWidth > part.clientWidth + 1 && part.matches('.who, .tier, .prize, .title')) ||
      box.left < 0 ||
      box.top < 0 ||
      box.right > innerWidth ||
      box.bottom > innerHeight,
  );
  const rows = boxes.filter(({ part }) => part.matches('.title, .stand, .who, .plate'));
  const met = rows.slice(1).filter(({ box }, i) => (rows[i]?.box.bottom ?? 0) > box.top + 1);
  return [
    ...out.map(({ part }) => `${part.className} is cut off`),
    ...met.map(({ part }) => `${part.className} is hidden`),
  ];
};

test.each(['ca', 'de', 'en', 'es', 'fr', 'id', 'it', 'ja', 'pt', 'ru', 'tr', 'zh'])(
  'in %s every text has its place, at every size',
  async (lang) => {
    const page = await overlays.open('case_open', {
      // The rarest of three
      query: { ...QUICK, lang, w1: 0, w2: 0.001, w3: 0 },
      width: 900,
      height: 300,
      isStill: true,
    });
    await page.say('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
    await page.pass(PLAY_MS);
    for (const [width, height] of [
      [901, 300],
      [200, 900],
      [1080, 1920],
    ] as const) {
      const resized = page.page.evaluate(
        () => new Promise<void>((heard) => window.addEventListener('resize', () => heard(), { once: true })),
      );
      await page.page.setViewportSize({ width, height });
      await resized;
      expect({ width, flaws: await page.page.evaluate(flaws) }).toEqual({ width, flaws: [] });
    }
    expect(page.errors).toEqual([]);
    await page.page.context().close();
  },
);

test('a frame of one pixel breaks nothing', async () => {
  const page = await overlays.open('case_open', { query: QUICK, width: 1, height: 1 });
  await page.say('onTiktokGift', gift());
  await page.pass(PLAY_MS);
  expect(await page.fires()).toHaveLength(1);
  expect(page.errors).toEqual([]);
});
