import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { handOver } from './handOver.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { FRAMES, readTexts, textsCutOff } from './readTexts.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('auction');
});
afterAll(() => overlays.close());

const query = { secs: 20, snipe: 10, gap: 5, wg: 'ollies-stack', ka: 'tnt' };
const bid = (sender: string, coins: number, given: Partial<GiftEvent> = {}) =>
  gift({ sender, nickname: '', coins, ...given });

const look = async (widget: WidgetPage) => {
  const held = await widget.page.evaluate(() =>
    (window as unknown as { __auction: () => { state: string; n: number; bids: string[] } }).__auction(),
  );
  const parts = { clock: '.wk-clock', leader: '.name', call: '.call', saleTo: '.to', sub: '.sub' };
  const isInGame = (await widget.page.locator('.wk-ingame.on').count()) > 0;
  return { ...held, ...(await readTexts(widget, parts)), isInGame };
};

test('every surface sells to the same viewer, the game runs one action, and late bids open the next auction', async () => {
  const stream = await openOnStream(overlays, 'auction', { query });
  const expectEverywhere = async (expected: object) => {
    for (const surface of stream.surfaces) expect(await look(surface)).toMatchObject(expected);
  };
  await stream.give(streak(10, { sender: 'mia', nickname: '' }), 10);
  await stream.give([bid('lou', 10)], 10);
  await expectEverywhere({ state: 'live', leader: '@mia', bids: ['mia:10', 'lou:10'], overtime: false });
  // Nobody new leads: the clock runs on.
  await stream.pass(17_000);
  await stream.give([bid('mia', 1)], 10);
  await expectEverywhere({ call: 'GOING ONCE…', overtime: false });
  await stream.give([bid('<b>kim</b>', 50)], 10);
  await expectEverywhere({ leader: '@<b>kim</b>', call: '', clock: '0:10', overtime: true });
  await stream.pass(8600);
  await expectEverywhere({ call: 'GOING TWICE…' });
  await stream.pass(2000);
  await expectEverywhere({ state: 'sold', saleTo: 'TO @<b>kim</b> — 50 COINS', isInGame: true });
  expect(stream.ran.map(({ sender, actionId }) => [sender, actionId])).toEqual([['<b>kim</b>', 'tnt']]);
  await stream.give([bid('lou', 3), bid('mia', 2)]);
  await expectEverywhere({ state: 'sold', n: 1 });
  await stream.pass(5000);
  await expectEverywhere({ state: 'live', n: 2, bids: ['lou:3', 'mia:2'], isInGame: false });
  expect(stream.errors()).toEqual([]);
});

test('a bid right after the hammer reopens nothing, also where the clock ticks late', async () => {
  const stream = await openOnStream(overlays, 'auction', { query });
  await stream.give([bid('mia', 10)], 0);
  const [first, late] = stream.surfaces as [WidgetPage, WidgetPage];
  await first.pass(20_010);
  // Its time has passed, and its timers are still to come.
  await late.page.evaluate(() => {
    const now = performance.now.bind(performance);
    performance.now = () => now() + 20_010;
  });
  await stream.give([bid('lou', 50)], 0);
  for (const surface of stream.surfaces) {
    expect(await look(surface)).toMatchObject({ state: 'sold', saleTo: 'TO @mia — 10 COINS' });
  }
});

test('an auction goes on with another setting: its bids, its clock and whoever has won it', async () => {
  const open = (vol: number) => overlays.open('auction', { query: { ...query, vol } });
  const [old, next, third] = [await open(40), await open(10), await open(20)];
  for (const given of [bid('mia', 1000), bid('lou', 7)]) await old.say('onTiktokGift', given);
  await old.pass(12_000);
  await handOver(old, next, () => next.say('onTiktokGift', bid('lou', 5)));
  expect(await look(next)).toMatchObject({ state: 'live', clock: '0:08', bids: ['mia:1000', 'lou:12'] });
  for (const page of [old, next]) await page.pass(8100);
  expect([await old.fires(), await next.fires()]).toMatchObject([[], [{ actionId: 'tnt', sender: 'mia' }]]);

  await next.say('onTiktokGift', bid('kim', 3));
  await handOver(next, third);
  expect(await look(third)).toMatchObject({ state: 'sold', saleTo: 'TO @mia — 1,000 COINS' });
  await third.pass(5000);
  expect(await look(third)).toMatchObject({ state: 'live', n: 2, bids: ['kim:3'] });
  expect([old, next, third].flatMap(({ errors }) => errors)).toEqual([]);
});

test.each([
  ['a test gift bids', {}, { test: true }, 'ollies-stack', 0],
  ['no game runs', {}, {}, null, 1],
  ['no picture and no sound can be had', { isBare: true }, {}, 'another game', 1],
])('it is sold all the same when %s', async (_, options, given, game, asked) => {
  const stream = await openOnStream(overlays, 'auction', {
    count: 1,
    game,
    query: { ...query, gap: 0 },
    ...options,
  });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give([bid('mia', 5, given), bid('lou', 9)]);
  await stream.pass(21_000);
  expect(await look(page)).toMatchObject({ state: 'sold', saleTo: 'TO @lou — 9 COINS', isInGame: false });
  expect(await page.fires()).toHaveLength(asked);
  expect(stream.ran).toEqual([]);
  // Without a pause the card stays until the next bid.
  await stream.pass(60_000);
  expect(await look(page)).toMatchObject({ state: 'sold' });
  expect((await page.costOf(5000)).frames).toBe(0);
  await stream.give([bid('kim', 1)]);
  expect(await look(page)).toMatchObject({ state: 'live', n: 2, bids: ['kim:1'] });
  expect(stream.errors()).toEqual([]);
});

test('one coin is one coin, for whoever leads, follows and wins', async () => {
  const widget = await overlays.open('auction', { query });
  const lookAtUnits = () => readTexts(widget, { leads: '.bid small', follows: '.place small' });
  for (const sender of ['mia', 'lou']) await widget.say('onTiktokGift', bid(sender, 1));
  expect(await lookAtUnits()).toEqual({ leads: 'COIN', follows: 'COIN' });
  await widget.pass(21_000);
  expect(await look(widget)).toMatchObject({ saleTo: 'TO @mia — 1 COIN' });
  await widget.pass(5000);
  await widget.say('onTiktokGift', bid('mia', 2));
  expect(await lookAtUnits()).toEqual({ leads: 'COINS', follows: '' });
});

test('below the least bid it says who is closest, and Studio’s canvas never sells', async () => {
  const widget = await overlays.open('auction', { query: { ...query, min: 500 } });
  expect(await look(widget)).toMatchObject({ state: 'idle', clock: '0:20', sub: 'OPENS AT 500 COINS' });
  await widget.say('onTiktokGift', bid('mia', 400));
  expect(await look(widget)).toMatchObject({ state: 'idle', sub: '@mia BID 400 — OPENS AT 500' });
  // Its demo has no last moment, however short the auction is.
  const canvas = await overlays.open('auction', { query: { ...query, secs: 10, frame: 1 } });
  expect(await look(canvas)).toMatchObject({ state: 'live', overtime: false });
  await canvas.pass(60_000);
  expect(await look(canvas)).toMatchObject({ state: 'live', n: 1, sold: '', saleTo: '' });
});

test.each(FRAMES)('in a frame of %i × %i nothing is cut, in any language', async (width, height) => {
  const texts = '.title, .item, .ask, .sub, .label, .name, .call, .to, .place .wk-num';
  const options = { width, height, query: { ...query, min: 100 } };
  const cut = await textsCutOff(overlays, 'auction', options, texts, async ({ say, pass }, find) => {
    await find();
    await say('onTiktokGift', bid('a_handle_of_twenty_four_', 99));
    await find();
    for (const sender of ['__proto__', 'لیلی', 'a_handle_of_twenty_four_']) {
      await say('onTiktokGift', bid(sender, 99_999));
    }
    await pass(100);
    await find();
    await pass(18_000);
    await find();
    await say('onTiktokGift', bid('lou', 1_000_000));
    for (const ms of [100, 11_000]) {
      await pass(ms);
      await find();
    }
  });
  expect(cut).toEqual([]);
});
