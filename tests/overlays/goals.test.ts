import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('goal');
});
afterAll(() => overlays.close());

const action = { wg: 'ollies-stack', act: 'tnt' };
const keysOf = (ran: readonly { key?: string }[]) => ran.map(({ key }) => key?.split(':').at(-1));

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const [count, round] = ['.count', '.round:not([hidden])'].map((part) =>
      document.querySelector<HTMLElement>(part)?.innerText.replace(/\s+/g, ' '),
    );
    return [count, round, document.querySelector('.wk-ingame.on') ? 'in game' : ''].join('|');
  });

const expectLook = async ({ surfaces }: { surfaces: readonly WidgetPage[] }, expected: string) =>
  expect(await Promise.all(surfaces.map(look))).toEqual(surfaces.map(() => expected));

test('a gift that is worth three goals fires each once, whatever number of surfaces shows them', async () => {
  const stream = await openOnStream(overlays, 'goal', {
    count: 3,
    query: { source: 'diamonds', goal: 50, ...action },
  });
  await stream.give(streak(10, { coins: 4 }));
  expect(stream.ran).toEqual([]);
  await stream.give([gift({ coins: 115 })]);
  await stream.pass(800);
  await expectLook(stream, '50 / 50||in game');
  // It counts for the round after, and opens no second one.
  await stream.give([gift({ coins: 2 })]);
  await stream.pass(6000);
  await expectLook(stream, '7 / 50|ROUND 4|');
  expect(keysOf(stream.ran)).toEqual(['goal1', 'goal2', 'goal3']);
  expect(stream.errors()).toEqual([]);
});

test('a test gift and what the streamer began with celebrate without the game; the next round is real', async () => {
  const stream = await openOnStream(overlays, 'goal', {
    query: { source: 'gifts', goal: 10, start: 12, mode: 'grow', ...action },
  });
  await stream.pass(3000);
  await stream.give([gift({ count: 10, test: true })]);
  await stream.pass(3000);
  expect(stream.ran).toEqual([]);
  await stream.give([gift({ count: 8 })]);
  await stream.pass(3000);
  await expectLook(stream, '30 / 40|ROUND 4|');
  expect(keysOf(stream.ran)).toEqual(['goal3']);
});

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
])('a static goal is met once and counts on, %s', async (_, options) => {
  const stream = await openOnStream(overlays, 'goal', {
    ...options,
    count: 1,
    query: { source: 'follows', goal: 2, mode: 'static', ...action },
  });
  for (const sender of ['mia', 'lou', 'kim']) {
    await stream.say('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
  }
  await stream.pass(6000);
  await expectLook(stream, '3 / 2||in game');
  expect(keysOf(stream.ran)).toEqual(['goal1']);
  expect(stream.errors()).toEqual([]);
});

test('a goal that nobody moves asks for no frame', async () => {
  const { say, pass, costOf } = await overlays.open('goal', { query: { source: 'gifts' } });
  await say('onTiktokGift', gift());
  await pass(5000);
  // Only the stripes crawl in the bar.
  expect(await costOf(300_000)).toEqual({ frames: 0, loops: 1 });
});
