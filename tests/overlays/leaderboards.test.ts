import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { handOver, reopen } from './handOver.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_leaderboard', 'like_leaderboard');
});
afterAll(() => overlays.close());

const frame = { width: 420, height: 420 };

const board = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.place:not(.empty), .row')].map((seat) => {
      const [name, score] = ['bdi', '.score > span'].map((part) => seat.querySelector(part)?.textContent);
      return `${name} ${score}${seat.querySelector('.wk-crown:not([hidden])') ? ' crowned' : ''}`;
    }),
  );

test('every surface counts a streak once, and shows equal scores in the order of arrival', async () => {
  const stream = await openOnStream(overlays, 'gift_leaderboard', frame);
  // One streak that nothing closes, and a whole one: 10 and 10
  await stream.give(streak(10).slice(0, -1));
  await stream.give(streak(10, { sender: 'mia' }));
  await stream.give([gift({ sender: 'lou', coins: 0, count: 3 }), gift({ sender: '' })]);
  await stream.pass(1000);
  const expected = ['@kayla 10 crowned', '@mia 10', '@lou 3'];
  expect(await Promise.all(stream.surfaces.map(board))).toEqual([expected, expected]);
  await stream.give([...streak(2), gift({ sender: 'mia', coins: 5 })]);
  await stream.pass(1000);
  expect(await board(stream.surfaces[0] as WidgetPage)).toEqual(['@mia 15 crowned', '@kayla 12', '@lou 3']);
  expect(stream.errors()).toEqual([]);
});

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
])('likes climb the podium, and the rest line up below it, %s', async (_, options) => {
  const widget = await overlays.open('like_leaderboard', {
    ...frame,
    ...options,
    query: { layout: 'podium' },
  });
  const like = (sender: string, count: number) =>
    widget.say('onTiktokLike', { sender, count, totalLikeCount: 0 });
  for (const [i, who] of ['mia', 'lou', 'kim', '<b>ben</b>', 'zoe', 'ann'].entries()) await like(who, 20 - i);
  await like('', 500);
  await widget.pass(1000);
  // Two takeovers within one turn of the place: only the last is ever painted.
  await like('zoe', 10);
  await widget.pass(50);
  await like('ann', 30);
  await widget.pass(1500);
  // In the order of the steps: 2, 1, 3
  expect(await board(widget)).toEqual(['@zoe 26', '@ann 45 crowned', '@mia 20', '@lou 19', '@kim 18']);
  expect(widget.errors).toEqual([]);
});

test('what a viewer gains in quick succession flies off as a few sums', async () => {
  const widget = await overlays.open('gift_leaderboard', frame);
  await widget.page.evaluate(() => {
    const gains: string[] = [];
    Object.assign(window, { gains });
    new MutationObserver((changes) => {
      for (const { addedNodes } of changes)
        for (const node of addedNodes)
          if ((node as Element).classList?.contains('wk-poptext')) gains.push(node.textContent ?? '');
    }).observe(document.body, { childList: true, subtree: true });
  });
  for (const event of streak(50)) {
    await widget.say('onTiktokGift', event);
    await widget.pass(40);
  }
  await widget.pass(1000);
  const gains = await widget.page.evaluate(() => (window as unknown as { gains: string[] }).gains);
  expect(gains).toHaveLength(5);
  expect(gains.reduce((sum, gain) => sum + Number(gain), 0)).toBe(50);
});

test('the sample on Studio’s canvas makes way for the first viewer', async () => {
  const widget = await overlays.open('gift_leaderboard', { ...frame, query: { frame: 1, count: 3 } });
  await widget.pass(1000);
  expect(await board(widget)).toEqual([
    '@your_top_fan 4,200 crowned',
    '@comet.watcher 2,710',
    '@topdonor_fan 1,748',
  ]);
  await widget.say('onTiktokGift', gift({ test: true }));
  await widget.pass(1000);
  expect(await board(widget)).toEqual(['@kayla 1 crowned']);
});

test('while everybody gives at once, the rows still reach their places', async () => {
  const widget = await overlays.open('gift_leaderboard', frame);
  let [inPlace, looks] = [0, 0];
  for (let i = 0; i < 300; i++) {
    await widget.say('onTiktokGift', gift({ sender: `viewer${(i * 7) % 30}`, coins: 1 + ((i * 13) % 10) }));
    await widget.pass(20);
    if (i < 60 || i % 5 !== 0) continue;
    const moved = await widget.page.evaluate(() =>
      [...document.querySelectorAll<HTMLElement>('.row')].map(
        (row) =>
          row.getBoundingClientRect().top -
          (row.offsetParent?.getBoundingClientRect().top ?? 0) -
          row.offsetTop,
      ),
    );
    looks += moved.length;
    inPlace += moved.filter((by) => Math.abs(by) < 10).length;
  }
  expect(inPlace / looks).toBeGreaterThan(0.8);
});

test('in a frame outside the window, where no animation begins or ends, a board starts none', async () => {
  const widget = await overlays.open('like_leaderboard', frame);
  /** Answers how many animations run that have an end. */
  const like = async (sender: string, count: number) => {
    await widget.say('onTiktokLike', { sender, count, totalLikeCount: 0 });
    await widget.pass(700);
    return widget.page.evaluate(
      () => document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations === 1).length,
    );
  };
  expect(await like('mia', 1)).toBeGreaterThan(0);
  await widget.page.evaluate(() => (document.documentElement.style.translate = '0 9999px'));
  await expect.poll(() => like('mia', 1)).toBe(0);
  const moving = [];
  for (let count = 1; count < 20; count++) moving.push(await like(`viewer${count % 7}`, 100 * count));
  expect(Math.max(...moving)).toBe(0);
  expect(widget.errors).toEqual([]);
});

test('of a thousand likers the best 300 survive a killed launcher with their sums, and everybody another setting', async () => {
  const open = (count: number) => overlays.open('like_leaderboard', { ...frame, query: { count } });
  const widget = await open(3);
  const like = ({ say }: WidgetPage, sender: string, count: number) =>
    say('onTiktokLike', { sender, count, totalLikeCount: 0 });
  await widget.page.evaluate(() => {
    const { heard } = window as unknown as { heard: Record<string, (event: unknown) => void> };
    for (let n = 1; n <= 1000; n++)
      heard.onTiktokLike?.({ sender: `viewer${n}`, count: n, totalLikeCount: 0 });
  });
  const [restarted, changed] = [await open(3), await open(4)];
  await reopen(widget, restarted);
  expect(await board(restarted)).toEqual(['@viewer1000 1,000 crowned', '@viewer999 999', '@viewer998 998']);
  await handOver(widget, changed);
  for (const next of [restarted, changed]) {
    for (const who of ['viewer700', 'viewer701']) await like(next, who, 5000);
    await next.pass(1500);
  }
  expect(await board(restarted)).toEqual([
    '@viewer701 5,701 crowned',
    '@viewer700 5,000',
    '@viewer1000 1,000',
  ]);
  expect((await board(changed)).slice(0, 2)).toEqual(['@viewer701 5,701 crowned', '@viewer700 5,700']);
  expect([widget, restarted, changed].flatMap(({ errors }) => errors)).toEqual([]);
});
