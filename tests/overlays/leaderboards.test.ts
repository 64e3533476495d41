import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage, restoreBackupOnNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_leaderboard', 'like_leaderboard');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 420, height: 420 };

const readBoard = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.place:not(.empty), .row')].map((place) => {
      const [name, score] = ['bdi', '.score > span'].map(
        (selector) => place.querySelector(selector)?.textContent,
      );
      return `${name} ${score}${place.querySelector('.wk-crown:not([hidden])') ? ' crowned' : ''}`;
    }),
  );

test('all copies count a streak once, and list viewers with equal scores in the order in which they reached them', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_leaderboard', frameSize);
  // Kayla's streak has no closing event, but Mia's has one. Both viewers have 10 coins.
  await stream.sendGifts(streak(10).slice(0, -1));
  await stream.sendGifts(streak(10, { sender: 'mia' }));
  await stream.sendGifts([gift({ sender: 'lou', coins: 0, count: 3 }), gift({ sender: '' })]);
  await stream.advanceTime(1000);
  const expected = ['@kayla 10 crowned', '@mia 10', '@lou 3'];
  expect(await Promise.all(stream.copies.map(readBoard))).toEqual([expected, expected]);
  await stream.sendGifts([...streak(2), gift({ sender: 'mia', coins: 5 })]);
  await stream.advanceTime(1000);
  expect(await readBoard(stream.copies[0] as WidgetPage)).toEqual(['@mia 15 crowned', '@kayla 12', '@lou 3']);
  expect(stream.getErrors()).toEqual([]);
});

test.each([
  ['with animations', {}],
  ['with reduced motion', { hasReducedMotion: true }],
])(
  'the viewers with the most likes stand on the podium, and the others are listed below it, %s',
  async (_, options) => {
    const widget = await widgetBrowser.open('like_leaderboard', {
      ...frameSize,
      ...options,
      query: { layout: 'podium' },
    });
    const sendLike = (sender: string, count: number) =>
      widget.sendEvent('onTiktokLike', { sender, count, totalLikeCount: 0 });
    for (const [i, sender] of ['mia', 'lou', 'kim', '<b>ben</b>', 'zoe', 'ann'].entries())
      await sendLike(sender, 20 - i);
    await sendLike('', 500);
    await widget.advanceTime(1000);
    // Two viewers take the first place while its card is still turning. Only the second one is ever visible.
    await sendLike('zoe', 10);
    await widget.advanceTime(50);
    await sendLike('ann', 30);
    await widget.advanceTime(1500);
    // The podium shows the places in the order 2, 1, 3.
    expect(await readBoard(widget)).toEqual(['@zoe 26', '@ann 45 crowned', '@mia 20', '@lou 19', '@kim 18']);
    expect(widget.errors).toEqual([]);
  },
);

test('gifts in quick succession fly up as a few sums', async () => {
  const widget = await widgetBrowser.open('gift_leaderboard', frameSize);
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
    await widget.sendEvent('onTiktokGift', event);
    await widget.advanceTime(40);
  }
  await widget.advanceTime(1000);
  const gains = await widget.page.evaluate(() => (window as unknown as { gains: string[] }).gains);
  expect(gains).toHaveLength(5);
  expect(gains.reduce((sum, gain) => sum + Number(gain), 0)).toBe(50);
});

test('the sample on Studio’s canvas disappears when the first viewer sends a gift', async () => {
  const widget = await widgetBrowser.open('gift_leaderboard', {
    ...frameSize,
    query: { frame: 1, count: 3 },
  });
  await widget.advanceTime(1000);
  expect(await readBoard(widget)).toEqual([
    '@your_top_fan 4,200 crowned',
    '@comet.watcher 2,710',
    '@topdonor_fan 1,748',
  ]);
  await widget.sendEvent('onTiktokGift', gift({ test: true }));
  await widget.advanceTime(1000);
  expect(await readBoard(widget)).toEqual(['@kayla 1 crowned']);
});

test('while many viewers send gifts at once, the rows still reach their places', async () => {
  const widget = await widgetBrowser.open('gift_leaderboard', frameSize);
  /** For how long at least one row has been out of its place. */
  let movingMs = 0;
  let longestMovingMs = 0;
  for (let i = 0; i < 300; i++) {
    // With 31 viewers, the order of the rows changes with each update of the board.
    await widget.sendEvent(
      'onTiktokGift',
      gift({ sender: `viewer${(i * 7) % 31}`, coins: 1 + ((i * 13) % 10) }),
    );
    await widget.advanceTime(20);
    if (i % 5 !== 0) continue;
    const areRowsInPlace = await widget.page.evaluate(() =>
      [...document.querySelectorAll<HTMLElement>('.row')].every((row) => {
        const listTop = row.offsetParent?.getBoundingClientRect().top ?? 0;
        return Math.abs(row.getBoundingClientRect().top - listTop - row.offsetTop) < 10;
      }),
    );
    movingMs = areRowsInPlace ? 0 : movingMs + 100;
    longestMovingMs = Math.max(longestMovingMs, movingMs);
  }
  expect(longestMovingMs).toBeGreaterThan(0);
  expect(longestMovingMs).toBeLessThan(400);
});

test('in a frame outside the window, a leaderboard starts no animations, because they would never end there', async () => {
  const widget = await widgetBrowser.open('like_leaderboard', frameSize);
  /** Sends likes. Returns how many animations are running, without the endless ones. */
  const sendLike = async (sender: string, count: number) => {
    await widget.sendEvent('onTiktokLike', { sender, count, totalLikeCount: 0 });
    await widget.advanceTime(700);
    return widget.page.evaluate(
      () => document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations === 1).length,
    );
  };
  expect(await sendLike('mia', 1)).toBeGreaterThan(0);
  await widget.page.evaluate(() => (document.documentElement.style.translate = '0 9999px'));
  await expect.poll(() => sendLike('mia', 1)).toBe(0);
  const animationCounts = [];
  for (let count = 1; count < 20; count++)
    animationCounts.push(await sendLike(`viewer${count % 7}`, 100 * count));
  expect(Math.max(...animationCounts)).toBe(0);
  expect(widget.errors).toEqual([]);
});

test('after a crash of the launcher, the best 300 of a thousand viewers keep their scores, and after a changed setting all of them', async () => {
  const openBoard = (count: number) =>
    widgetBrowser.open('like_leaderboard', { ...frameSize, query: { count } });
  const widget = await openBoard(3);
  const sendLike = ({ sendEvent }: WidgetPage, sender: string, count: number) =>
    sendEvent('onTiktokLike', { sender, count, totalLikeCount: 0 });
  await widget.page.evaluate(() => {
    const { listeners } = window as unknown as { listeners: Record<string, (event: unknown) => void> };
    for (let n = 1; n <= 1000; n++)
      listeners.onTiktokLike?.({ sender: `viewer${n}`, count: n, totalLikeCount: 0 });
  });
  const [pageAfterCrash, pageAfterChange] = [await openBoard(3), await openBoard(4)];
  await restoreBackupOnNewPage(widget, pageAfterCrash);
  expect(await readBoard(pageAfterCrash)).toEqual([
    '@viewer1000 1,000 crowned',
    '@viewer999 999',
    '@viewer998 998',
  ]);
  await moveStateToNewPage(widget, pageAfterChange);
  for (const nextPage of [pageAfterCrash, pageAfterChange]) {
    for (const sender of ['viewer700', 'viewer701']) await sendLike(nextPage, sender, 5000);
    await nextPage.advanceTime(1500);
  }
  expect(await readBoard(pageAfterCrash)).toEqual([
    '@viewer701 5,701 crowned',
    '@viewer700 5,000',
    '@viewer1000 1,000',
  ]);
  expect((await readBoard(pageAfterChange)).slice(0, 2)).toEqual([
    '@viewer701 5,701 crowned',
    '@viewer700 5,700',
  ]);
  expect([widget, pageAfterCrash, pageAfterChange].flatMap(({ errors }) => errors)).toEqual([]);
});
