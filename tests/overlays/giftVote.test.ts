import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { handOver } from './handOver.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_vote');
});
afterAll(() => overlays.close());

const query = { secs: 10, gap: 5, wg: 'ollies-stack', a1: 'tnt', a2: 'rain' };
const tiktok = (given = {}) => gift({ giftId: 5269, coins: 1, ...given });

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    ...(
      window as unknown as {
        __vote: () => { state: string; round: number; scores: number[]; winner: number };
      }
    ).__vote(),
    foot: document.querySelector<HTMLElement>('.foot')?.innerText.trim(),
    isInGame: document.querySelector('.wk-ingame.on') !== null,
  }));

test('all surfaces show one winner, the game runs one action, and late gifts open the next poll', async () => {
  const stream = await openOnStream(overlays, 'gift_vote', { query });
  await stream.give(streak(10), 50);
  await stream.give([tiktok({ sender: 'mia', nickname: 'Mia', coins: 10 })]);
  await stream.pass(10_000);
  for (const surface of stream.surfaces) {
    // Of equals, the first to have got there
    expect(await look(surface)).toMatchObject({
      state: 'end',
      round: 1,
      scores: [10, 10],
      winner: 0,
      isInGame: true,
    });
  }
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([['tnt', 'Kayla']]);

  await stream.give([tiktok({ sender: 'mia', coins: 7 })]);
  const [first] = stream.surfaces as [WidgetPage];
  expect(await look(first)).toMatchObject({ state: 'end', scores: [10, 10], bank: [0, 7] });
  await stream.pass(5000);
  expect(await look(first)).toMatchObject({
    state: 'live',
    scores: [0, 7],
    bank: null,
    isInGame: false,
    foot: '7 TOTAL',
  });
  await stream.pass(10_000);
  // Nobody is named for what came during a result.
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'Kayla'],
    ['rain', undefined],
  ]);
  expect(stream.errors()).toEqual([]);
});

test('a test gift plays its poll out and fires nothing; the next poll does', async () => {
  const stream = await openOnStream(overlays, 'gift_vote', {
    count: 1,
    query: { ...query, gap: 0, mode: 'count', n: 9 },
    isBare: true,
  });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give([gift({ coins: 500 }), tiktok({ test: true })]);
  await stream.pass(30_000);
  expect(await look(page)).toMatchObject({
    state: 'end',
    scores: [1, 1, 0, 0],
    foot: 'SEND A GIFT TO START A NEW POLL',
  });
  expect(stream.ran).toEqual([]);

  await stream.give([tiktok()]);
  expect(await look(page)).toMatchObject({ state: 'live', scores: [0, 1, 0, 0], foot: '1 VOTE' });
  await stream.pass(10_000);
  expect(await look(page)).toMatchObject({ round: 2, isInGame: true });
  expect(stream.ran).toHaveLength(1);
});

test('a vote at the buzzer still counts', async () => {
  const widget = await overlays.open('gift_vote', { query });
  await widget.say('onTiktokGift', gift());
  await widget.page.evaluate(
    (event) => {
      const { heard } = window as unknown as { heard: { onTiktokGift: (event: unknown) => void } };
      setTimeout(() => heard.onTiktokGift(event), 10_000);
    },
    tiktok({ coins: 5 }),
  );
  await widget.pass(10_010);
  expect(await look(widget)).toMatchObject({ state: 'end', scores: [1, 5], winner: 1 });
});

test('a poll goes on with another setting, and a gift that waited for it still counts before the end', async () => {
  const [old, next] = [
    await overlays.open('gift_vote', { query }),
    await overlays.open('gift_vote', { query: { ...query, vol: 10 } }),
  ];
  await old.say('onTiktokGift', gift({ coins: 4 }));
  await old.pass(9000);
  // A busy computer: by then, its time has passed.
  await next.pass(12_000);
  await handOver(old, next, () => next.say('onTiktokGift', tiktok({ coins: 5 })));
  for (const page of [old, next]) await page.pass(100);
  expect(await look(next)).toMatchObject({ state: 'end', round: 1, scores: [4, 5], winner: 1 });
  expect([await old.fires(), await next.fires()]).toMatchObject([[], [{ actionId: 'rain' }]]);
  await old.pass(2000);

  // Its result stays for the rest of its time.
  const third = await overlays.open('gift_vote', { query: { ...query, vol: 20 } });
  await next.pass(2000);
  await handOver(next, third);
  expect(await look(third)).toMatchObject({ state: 'end', scores: [4, 5], foot: 'NEW POLL IN 3s' });
  await third.pass(3000);
  expect(await look(third)).toMatchObject({ state: 'idle', round: 1 });
  expect([old, next, third].flatMap(({ errors }) => errors)).toEqual([]);
});

test('without a clock it counts for ever, and without a running game no chip lights', async () => {
  const endless = await overlays.open('gift_vote', { query: { ...query, secs: 0, g2: 5655 } });
  await endless.say('onTiktokGift', gift());
  await endless.pass(4_000_000);
  // Two options of one gift: the first takes every vote.
  expect(await look(endless)).toMatchObject({ state: 'live', scores: [1, 0] });
  expect(await endless.costOf(5000)).toEqual({ frames: 0, loops: 0 });

  const stream = await openOnStream(overlays, 'gift_vote', { count: 1, game: null, query });
  await stream.give([gift()]);
  await stream.pass(11_000);
  expect(await look(stream.surfaces[0] as WidgetPage)).toMatchObject({ state: 'end', isInGame: false });
  expect(stream.ran).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('a frame of %i × %i', async (width, height) => {
  const { say, pass, errors } = await overlays.open('gift_vote', { width, height, query });
  await say('onTiktokGift', gift());
  await pass(20_000);
  expect(errors).toEqual([]);
});
