import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { FRAMES, readTexts, textsCutOff } from './readTexts.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('throne');
});
afterAll(() => overlays.close());

const query = { decay: 0, wg: 'ollies-stack', ta: 'tnt', ka: 'rain' };
const coins = (sender: string, worth: number, given: Partial<GiftEvent> = {}) =>
  gift({ sender, nickname: '', coins: worth, ...given });

const look = async (widget: WidgetPage) => {
  const held = await widget.page.evaluate(() =>
    (window as unknown as { __throne: () => { king: string; price: number; q: number } }).__throne(),
  );
  const texts = await readTexts(widget, {
    name: '.banner',
    cost: '.price',
    ribbon: '.ribbon .wk-plate',
    card: '.card .reigned',
    reign: '.reign',
    closest: '.challenger.on',
    foot: '.foot',
  });
  return { ...held, ...texts, isInGame: (await widget.page.locator('.wk-ingame.on').count()) > 0 };
};

test('a throne is claimed, lost and won back, alike on every surface', async () => {
  const stream = await openOnStream(overlays, 'throne', { query: { ...query, reign: 20 } });
  const expectEverywhere = async (expected: object) => {
    for (const surface of stream.surfaces) expect(await look(surface)).toMatchObject(expected);
  };
  await expectEverywhere({
    name: 'CLAIM THE THRONE',
    cost: 'CLAIM IT FOR 1',
    reign: 'THE THRONE IS EMPTY',
  });
  await stream.give(streak(10, { sender: 'mia', nickname: '' }), 10);
  await stream.pass(400);
  // The picture still shows what was.
  await expectEverywhere({
    king: 'mia',
    price: 2,
    ribbon: '@mia CLAIMS THE THRONE!',
    name: 'CLAIM THE THRONE',
  });
  await stream.pass(4000);
  await expectEverywhere({ name: '@mia', cost: 'TAKE IT FOR 2 COINS', ribbon: '' });
  await stream.give([coins('<b>lou</b>', 1), coins('<b>lou</b>', 100)], 900);
  await expectEverywhere({ ribbon: '@<b>lou</b> DETHRONED @mia!', isInGame: true, price: 111 });
  await stream.give([coins('kim', 55)]);
  await stream.pass(3000);
  await expectEverywhere({ name: '@<b>lou</b>', closest: 'CLOSEST @kim 55 / 111' });
  await stream.pass(17_000);
  await expectEverywhere({ king: null, price: 1, card: 'REIGNED 0:20', isInGame: true });
  await stream.pass(5000);
  await expectEverywhere({ name: 'CLAIM THE THRONE', closest: '', foot: 'LONGEST REIGN @<b>lou</b> 0:20' });
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'mia'],
    ['tnt', '<b>lou</b>'],
    ['rain', '<b>lou</b>'],
  ]);
  expect(stream.errors()).toEqual([]);
});

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
  ['without a picture or a sound', { isBare: true }],
])('after twenty takeovers in a second the picture catches up, %s', async (_, options) => {
  const stream = await openOnStream(overlays, 'throne', { count: 1, query, ...options });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give(
    Array.from({ length: 20 }, (__, i) => coins(`viewer${i}`, 10 * 2 ** i)),
    50,
  );
  const { price, q } = await look(page);
  expect(q).toBeGreaterThan(15);
  await stream.pass(20_000);
  const shown = `TAKE IT FOR ${Math.round(price / 100_000) / 10}M COINS`;
  expect(await look(page)).toMatchObject({
    price,
    q: 0,
    busy: false,
    name: '@viewer19',
    cost: shown,
    ribbon: '',
  });
  // So many in so short a time are one for the game.
  expect(stream.ran).toHaveLength(1);
  expect((await page.costOf(5000)).frames).toBe(0);
  expect(stream.errors()).toEqual([]);
});

test('who was crowned by a test gift asks nothing of the game, and no running game lights no chip', async () => {
  const tested = await openOnStream(overlays, 'throne', { count: 1, query: { ...query, reign: 5 } });
  await tested.give([coins('mia', 5, { test: true })]);
  await tested.pass(9000);
  expect(await look(tested.surfaces[0] as WidgetPage)).toMatchObject({
    card: 'REIGNED 0:05',
    isInGame: false,
  });
  expect(await tested.surfaces[0]?.fires()).toEqual([]);

  const idle = await openOnStream(overlays, 'throne', { count: 1, game: null, query });
  await idle.give([coins('mia', 5)]);
  await idle.pass(800);
  expect(await look(idle.surfaces[0] as WidgetPage)).toMatchObject({
    ribbon: '@mia CLAIMS THE THRONE!',
    isInGame: false,
  });
  expect(idle.ran).toEqual([]);
});

test('a king whose time is up has won, also when a gift comes before the clock is looked at', async () => {
  const stream = await openOnStream(overlays, 'throne', { count: 1, query: { ...query, reign: 5 } });
  await stream.give([coins('mia', 50)], 4900);
  await stream.surfaces[0]?.page.evaluate(() => {
    const now = Date.now();
    Date.now = () => now + 200;
  });
  await stream.give([coins('lou', 500)], 10);
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'mia'],
    ['rain', 'mia'],
    ['tnt', 'lou'],
  ]);
});

test('what is announced stays in its frame, tilted as it is, and clear of the price', async () => {
  const { page, say, pass } = await overlays.open('throne', {
    width: 460,
    height: 560,
    query: { ...query, reign: 5, lang: 'de' },
    isStill: true,
  });
  const boxOf = (part: string) => page.locator(part).evaluate((element) => element.getBoundingClientRect());
  await say('onTiktokGift', coins('a_handle_of_twenty_four_', 5));
  await pass(800);
  // It is slammed into its place.
  const topOf = (plate: string) => expect.poll(async () => (await boxOf(plate)).top);
  await topOf('.ribbon .wk-plate').toBeGreaterThan(0);
  await pass(6000);
  await topOf('.card .wk-plate').toBeGreaterThan(0);
  expect((await boxOf('.chips')).bottom).toBeLessThan((await boxOf('.price .label')).top);
});

test.each(FRAMES)('in a frame of %i × %i nothing is cut, in any language', async (width, height) => {
  const texts = '.title, .banner bdi, .wk-plate, .reign, .price > div, .challenger, .foot';
  const options = { width, height, query: { ...query, reign: 7200 } };
  const cut = await textsCutOff(overlays, 'throne', options, texts, async ({ say, pass }, find) => {
    await find();
    for (const [sender, worth] of [
      ['__proto__', 100],
      ['a_handle_of_twenty_four_', 99_999],
      ['a_second_one_as_long_as_', 80_000],
    ] as const) {
      await say('onTiktokGift', coins(sender, worth));
      await pass(1200);
      await find();
    }
    await pass(5000);
    await find();
  });
  expect(cut).toEqual([]);
});
