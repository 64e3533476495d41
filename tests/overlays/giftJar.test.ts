import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_jar');
});
afterAll(() => overlays.close());

const frame = { width: 420, height: 580 };
const query = { cap: 6, wg: 'ollies-stack', fa: 'tnt' };

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => [
    document.querySelector('.count')?.textContent,
    document.querySelectorAll('.token').length,
    document.querySelector('.wk-ingame.on') ? 'IN GAME' : '',
  ]);

test('two jars fill together: the game hears of each fill once', async () => {
  const stream = await openOnStream(overlays, 'gift_jar', { ...frame, query });
  const expectLook = async (...expected: unknown[]) =>
    expect(await Promise.all(stream.surfaces.map(look))).toEqual([expected, expected]);
  await stream.give([gift({ sender: 'mia', count: 5 })], 1000);
  await expectLook('5 / 6', 5, '');
  // The last two come too late.
  await stream.give([gift({ sender: 'lou', count: 3 })], 600);
  await expectLook('6 / 6', 6, 'IN GAME');
  await stream.give([gift({ count: 4 })], 600);
  expect((await look(stream.surfaces[0]!))[0]).toBe('0 / 6');
  await stream.pass(3000);
  await expectLook('0 / 6', 0, '');
  await stream.give([gift({ sender: 'kim', count: 6 })], 1200);
  expect(stream.ran.map(({ sender, actionId }) => [sender, actionId])).toEqual([
    ['lou', 'tnt'],
    ['kim', 'tnt'],
  ]);
  expect(stream.errors()).toEqual([]);
});

test('a test gift fills the jar without the game, and a full one that never spills lies still', async () => {
  const jar = await overlays.open('gift_jar', { ...frame, query: { ...query, empty: 'off' }, isBare: true });
  await jar.say('onTiktokGift', gift({ count: 8, test: true }));
  await jar.pass(5000);
  expect(await look(jar)).toEqual(['8 / 6', 6, '']);
  expect(await jar.fires()).toEqual([]);
  expect(await jar.costOf(60_000)).toEqual({ frames: 0, loops: 0 });
  expect(jar.errors).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('the jar stands in a frame of %i × %i', async (width, height) => {
  const jar = await overlays.open('gift_jar', { width, height, query: { lang: 'de' } });
  const names = ['<b>lou</b>', '__proto__', '🦄🦄', 'لیلی', 'a_name_that_has_thirty_letters'];
  for (const sender of names) await jar.say('onTiktokGift', gift({ sender, nickname: '' }));
  await jar.pass(3000);
  expect(await look(jar)).toEqual(['5 / 60', 5, '']);
  expect((await jar.costOf(1000)).frames).toBe(0);
  expect(jar.errors).toEqual([]);
});
