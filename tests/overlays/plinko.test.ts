import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('plinko');
});
afterAll(() => overlays.close());

const QUICK = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', drop: 1200, hold: 800 };
/** Entrance, the ball in the hopper, the fall, and its winner */
const PLAY_MS = 380 + 540 + 1200 + 260;

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const query = (selector: string) => document.querySelector<HTMLElement>(selector);
    return {
      isHere: !query('.plinko')?.classList.contains('away'),
      prize: query('.winner.up .prize')?.textContent,
      who: query('.winner.up .credit')?.textContent,
      isInGame: query('.wk-ingame')?.classList.contains('on'),
      way: [...document.querySelectorAll('.peg')].flatMap((peg, i) => (peg.matches('.lit') ? [i] : [])),
      waiting: query('.queue')?.children.length,
    };
  });

test('every surface drops the ball along the same pegs, and the game runs its prize once', async () => {
  const stream = await openOnStream(overlays, 'plinko', { query: { ...QUICK, hold: 1500 } });
  const [first, second] = stream.surfaces as [WidgetPage, WidgetPage];
  await stream.give([gift({ sender: '<b>kayla</b>' })]);
  await stream.pass(PLAY_MS + 400);
  const seen = await look(first);
  expect(seen).toMatchObject({ isHere: true, who: '@<b>kayla</b> landed', isInGame: true });
  expect(seen.way).toHaveLength(10);
  expect(await look(second)).toEqual(seen);
  expect(stream.ran).toHaveLength(1);
  await stream.pass(1600);
  expect(await look(first)).toMatchObject({ isHere: false, isInGame: false, way: [] });

  const late = await stream.openLate();
  await stream.give([gift({ sender: 'mia' })]);
  await stream.pass(PLAY_MS + 400);
  expect(await look(late)).toEqual(await look(first));
  expect(stream.ran).toHaveLength(2);
  expect(stream.errors()).toEqual([]);
});

test('without a running game the same show plays, and no chip promises anything', async () => {
  const stream = await openOnStream(overlays, 'plinko', { query: { ...QUICK, hold: 1500 }, game: null });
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
  ['a test gift', {}, [gift({ test: true })], 0],
  ['a gift on Studio’s canvas', { frame: 1 }, [gift()], 0],
])('%s', async (_, query, events, fires) => {
  const plinko = await overlays.open('plinko', { query: { ...QUICK, ...query }, isBare: true });
  for (const event of events) await plinko.say('onTiktokGift', event);
  // Four balls and a chip that counts the rest
  expect((await look(plinko)).waiting).toBe(Math.min(5, Math.max(0, fires - 1)));
  await plinko.pass(PLAY_MS + 50);
  expect((await look(plinko)).prize).toMatch(/\w/);
  await plinko.pass(3100 * Math.max(1, fires));
  expect(await plinko.fires()).toHaveLength(fires);
  expect(await look(plinko)).toMatchObject({ isHere: 'frame' in query, waiting: 0 });
  expect(plinko.errors).toEqual([]);
});

test('a surface that draws no frame still pays out', async () => {
  const plinko = await overlays.open('plinko', { query: QUICK });
  await plinko.page.evaluate(() => {
    window.requestAnimationFrame = () => 1;
  });
  await plinko.say('onTiktokGift', gift());
  await plinko.pass(PLAY_MS);
  expect(await plinko.fires()).toHaveLength(1);
  expect((await look(plinko)).way).toHaveLength(10);
});

test('between its moments the board costs nothing', async () => {
  const { say, costOf } = await overlays.open('plinko', { query: QUICK });
  await say('onTiktokGift', gift());
  expect((await costOf(PLAY_MS + 800 + 3000)).frames).toBeGreaterThan(80);
  expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
});

/** Labels that are cut off or too small to read, and what leaves the frame. */
const flaws = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const each of document.getAnimations()) each.finish();
  return [...document.querySelectorAll<HTMLElement>('.sign, .prize, .credit, .frame, .hopper, .bucket > div')]
    .filter((part) => {
      const box = part.getBoundingClientRect();
      const isCut = part.scrollWidth > part.clientWidth + 1 || part.scrollHeight > part.clientHeight + 2;
      const isOut = box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
      return isOut || (isCut && part.matches('.bucket > div, .credit'));
    })
    .map((part) => `${part.className} ${part.textContent}`);
};

test.each(['ca', 'de', 'en', 'es', 'fr', 'id', 'it', 'ja', 'pt', 'ru', 'tr', 'zh'])(
  'in %s every bucket names its prize',
  async (lang) => {
    const shown = [7, 9].map(async (n) => {
      const plinko = await overlays.open('plinko', {
        query: { ...QUICK, lang, n, title: 'Prize Drop' },
        isStill: true,
        width: n === 7 ? 200 : 1080,
        height: 900,
      });
      await plinko.say('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
      await plinko.pass(PLAY_MS);
      expect({ n, flaws: await plinko.page.evaluate(flaws) }).toEqual({ n, flaws: [] });
      expect(plinko.errors).toEqual([]);
      await plinko.page.context().close();
    });
    await Promise.all(shown);
  },
);

test('a frame of one pixel breaks nothing', async () => {
  const plinko = await overlays.open('plinko', { query: { ...QUICK, title: 'Drop' }, width: 1, height: 1 });
  await plinko.say('onTiktokGift', gift());
  await plinko.pass(PLAY_MS);
  expect(await plinko.fires()).toHaveLength(1);
  expect(plinko.errors).toEqual([]);
});
