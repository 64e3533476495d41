import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { FRAMES, readTexts, textsCutOff } from './readTexts.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('boss_battle');
});
afterAll(() => overlays.close());

const query = { hp: 100, grow: 100, wg: 'ollies-stack', ka: 'tnt' };
/** Until the first boss stands on his feet */
const ENTER_MS = 800;

const look = async (widget: WidgetPage) => {
  const card = '.card:not(.away)';
  const texts = await readTexts(widget, { level: '.badge b', health: '.hp', out: `${card} .blow bdi` });
  const tops = await widget.page.locator(`${card} .top bdi`).allTextContents();
  return { ...texts, tops, isInGame: (await widget.page.locator('.wk-ingame.on').count()) > 0 };
};

test('three knockouts at once play one after another, and each has fired long before', async () => {
  const stream = await openOnStream(overlays, 'boss_battle', { query });
  await stream.pass(ENTER_MS);
  await stream.give(
    [
      gift({ sender: 'mia', coins: 60 }),
      ...streak(40, { sender: 'lou' }),
      gift({ sender: '<b>kim</b>', coins: 5000 }),
      gift({ sender: 'mia', coins: 30 }),
      gift({ sender: 'leo', coins: 70 }),
    ],
    10,
  );
  await stream.pass(400);
  expect(stream.ran.map(({ sender }) => sender)).toEqual(['lou', '<b>kim</b>', 'leo']);

  const expectEverywhere = async (expected: object) => {
    for (const surface of stream.surfaces) expect(await look(surface)).toMatchObject(expected);
  };
  await stream.pass(2500);
  await expectEverywhere({ level: '1', out: '@lou', tops: ['@mia', '@lou'], isInGame: true });
  await stream.pass(1300);
  await expectEverywhere({ level: '2', out: '', isInGame: false });
  // Somebody waits behind this one: it is short.
  await stream.pass(1500);
  await expectEverywhere({ level: '2', out: '@<b>kim</b>' });
  await stream.pass(1100);
  await expectEverywhere({ level: '3' });
  await stream.pass(3000);
  await expectEverywhere({ level: '3', out: '@leo', tops: ['@leo', '@mia'], isInGame: true });
  await stream.pass(3000);
  await expectEverywhere({ level: '4', out: '', health: '100 / 100' });
  expect(stream.ran).toHaveLength(3);
  expect(stream.errors()).toEqual([]);
});

test('of surfaces that fight other bosses, the game acts for the one that was there first', async () => {
  const stream = await openOnStream(overlays, 'boss_battle', { count: 1, query, isStill: true });
  await stream.give([gift({ coins: 60 })], 5000);
  await stream.openLate();
  // The first surface's boss falls, then the late one's.
  await stream.give([gift({ sender: 'mia', coins: 50 }), gift({ sender: 'lou', coins: 60 })], 5000);
  expect(stream.ran.map(({ sender }) => sender)).toEqual(['mia']);
  stream.surfaces.shift();
  await stream.give([gift({ sender: 'kim', coins: 100 })], 5000);
  expect(stream.ran.map(({ sender }) => sender)).toEqual(['mia', 'kim']);
});

test.each([
  ['a test gift', {}, { test: true }, 'ollies-stack'],
  ['no running game', {}, {}, null],
  ['no picture and no sound', { isBare: true }, { test: true }, 'ollies-stack'],
  ['less motion', { isStill: true }, { test: true }, 'ollies-stack'],
])('the whole show plays without a chip: %s', async (_, options, given, game) => {
  const stream = await openOnStream(overlays, 'boss_battle', { count: 1, game, query, ...options });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.pass(ENTER_MS);
  await stream.give([gift({ coins: 100, ...given })]);
  await stream.pass(2500);
  expect(await look(page)).toMatchObject({ out: '@kayla', isInGame: false });
  await stream.pass(2500);
  expect(await look(page)).toMatchObject({ level: '2', health: '100 / 100' });
  expect(stream.ran).toEqual([]);
  expect(stream.errors()).toEqual([]);
});

test('what comes during a knockout is hit once the next boss stands there', async () => {
  const widget = await overlays.open('boss_battle', { query: { ...query, likes: 5 }, isBare: true });
  await widget.pass(ENTER_MS);
  await widget.say('onTiktokLike', { sender: 'lou', count: 250, totalLikeCount: 0 });
  await widget.pass(600);
  expect(await look(widget)).toMatchObject({ health: '90 / 100' });
  await widget.say('onTiktokGift', gift({ coins: 500 }));
  await widget.say('onTiktokGift', gift({ coins: 80 }));
  await widget.pass(4290);
  expect(await look(widget)).toMatchObject({ level: '2', health: '100 / 100' });
  await widget.pass(700);
  expect(await look(widget)).toMatchObject({ level: '2', health: '20 / 100' });
  // Without its pictures and sounds too.
  expect(await widget.fires()).toHaveLength(1);
  await widget.pass(2000);
  expect((await widget.costOf(5000)).frames).toBe(0);
});

test('a boss whose picture was lost with the line has it once the line is back', async () => {
  const widget = await overlays.open('boss_battle', { query });
  const pictures = /boss\/dragon/;
  await widget.page.route(pictures, (route) => route.abort());
  await widget.pass(ENTER_MS);
  const isLost = widget.page.waitForEvent('requestfailed');
  await widget.say('onTiktokGift', gift({ coins: 100 }));
  await widget.pass(5000);
  await isLost;
  await widget.page.unroute(pictures);
  const dragon = widget.page.locator('.fit:not(.plain)[style*="dragon"]');
  await expect.poll(() => widget.pass(1000).then(() => dragon.count())).toBe(1);
});

test.each(FRAMES)('in a frame of %i × %i nothing is cut, in any language', async (width, height) => {
  const texts = '.name, .badge span, .plate, .label, .top .wk-num, .hp';
  const options = { width, height, query: { ...query, frame: 1 } };
  const cut = await textsCutOff(overlays, 'boss_battle', options, texts, async ({ say, pass }, find) => {
    for (const sender of ['__proto__', 'لیلی', 'a_name_of_thirty_letters_______']) {
      await say('onTiktokGift', gift({ sender, coins: 30 }));
    }
    await pass(2500);
    await find();
  });
  expect(cut).toEqual([]);
});
