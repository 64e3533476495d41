import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_vote');
});
afterAll(() => widgetBrowser.close());

const query = { secs: 10, gap: 5, wg: 'ollies-stack', a1: 'tnt', a2: 'rain' };
const tikTokGift = (fields = {}) => gift({ giftId: 5269, coins: 1, ...fields });

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    ...(
      window as unknown as {
        __vote: () => { state: string; round: number; scores: number[]; winner: number };
      }
    ).__vote(),
    foot: document.querySelector<HTMLElement>('.foot')?.innerText.trim(),
    isInGame: document.querySelector('.wk-ingame.on') !== null,
  }));

test('all copies show the same winner, the game runs one action, and late gifts count in the next poll', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_vote', { query });
  await stream.sendGifts(streak(10), 50);
  await stream.sendGifts([tikTokGift({ sender: 'mia', nickname: 'Mia', coins: 10 })]);
  await stream.advanceTime(10_000);
  for (const copy of stream.copies) {
    // Both options have 10 votes. The one that reached them first wins.
    expect(await readDisplay(copy)).toMatchObject({
      state: 'end',
      round: 1,
      scores: [10, 10],
      winner: 0,
      isInGame: true,
    });
  }
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([['tnt', 'Kayla']]);

  await stream.sendGifts([tikTokGift({ sender: 'mia', coins: 7 })]);
  const [firstCopy] = stream.copies as [WidgetPage];
  expect(await readDisplay(firstCopy)).toMatchObject({ state: 'end', scores: [10, 10], bank: [0, 7] });
  await stream.advanceTime(5000);
  expect(await readDisplay(firstCopy)).toMatchObject({
    state: 'live',
    scores: [0, 7],
    bank: null,
    isInGame: false,
    foot: '7 TOTAL',
  });
  await stream.advanceTime(10_000);
  // "rain" has won with gifts that came while the previous result was shown. Their senders aren't remembered.
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'Kayla'],
    ['rain', undefined],
  ]);
  expect(stream.getErrors()).toEqual([]);
});

test('a poll with a test gift runs to its end but fires no action, and the next poll does', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_vote', {
    copyCount: 1,
    query: { ...query, gap: 0, mode: 'count', n: 9 },
    areMediaFilesMissing: true,
  });
  const [widget] = stream.copies as [WidgetPage];
  await stream.sendGifts([gift({ coins: 500 }), tikTokGift({ test: true })]);
  await stream.advanceTime(30_000);
  expect(await readDisplay(widget)).toMatchObject({
    state: 'end',
    scores: [1, 1, 0, 0],
    foot: 'SEND A GIFT TO START A NEW POLL',
  });
  expect(stream.firedActions).toEqual([]);

  await stream.sendGifts([tikTokGift()]);
  expect(await readDisplay(widget)).toMatchObject({ state: 'live', scores: [0, 1, 0, 0], foot: '1 VOTE' });
  await stream.advanceTime(10_000);
  expect(await readDisplay(widget)).toMatchObject({ round: 2, isInGame: true });
  expect(stream.firedActions).toHaveLength(1);
});

test('a vote in the last moment still counts', async () => {
  const widget = await widgetBrowser.open('gift_vote', { query });
  await widget.sendEvent('onTiktokGift', gift());
  await widget.page.evaluate(
    (event) => {
      const { listeners } = window as unknown as { listeners: { onTiktokGift: (event: unknown) => void } };
      setTimeout(() => listeners.onTiktokGift(event), 10_000);
    },
    tikTokGift({ coins: 5 }),
  );
  await widget.advanceTime(10_010);
  expect(await readDisplay(widget)).toMatchObject({ state: 'end', scores: [1, 5], winner: 1 });
});

test('after a changed setting, a poll continues, and a gift that came in between still counts', async () => {
  const [oldPage, nextPage] = [
    await widgetBrowser.open('gift_vote', { query }),
    await widgetBrowser.open('gift_vote', { query: { ...query, vol: 10 } }),
  ];
  await oldPage.sendEvent('onTiktokGift', gift({ coins: 4 }));
  await oldPage.advanceTime(9000);
  // The new page has loaded slowly. By its clock, the poll is already over.
  await nextPage.advanceTime(12_000);
  await moveStateToNewPage(oldPage, nextPage, () =>
    nextPage.sendEvent('onTiktokGift', tikTokGift({ coins: 5 })),
  );
  for (const widget of [oldPage, nextPage]) await widget.advanceTime(100);
  expect(await readDisplay(nextPage)).toMatchObject({ state: 'end', round: 1, scores: [4, 5], winner: 1 });
  expect([await oldPage.getActionRequests(), await nextPage.getActionRequests()]).toMatchObject([
    [],
    [{ actionId: 'rain' }],
  ]);
  await oldPage.advanceTime(2000);

  // Replace the page again while it shows the result. The third page must show the result for the remaining
  // three seconds.
  const thirdPage = await widgetBrowser.open('gift_vote', { query: { ...query, vol: 20 } });
  await nextPage.advanceTime(2000);
  await moveStateToNewPage(nextPage, thirdPage);
  expect(await readDisplay(thirdPage)).toMatchObject({
    state: 'end',
    scores: [4, 5],
    foot: 'NEW POLL IN 3s',
  });
  await thirdPage.advanceTime(3000);
  expect(await readDisplay(thirdPage)).toMatchObject({ state: 'idle', round: 1 });
  expect([oldPage, nextPage, thirdPage].flatMap(({ errors }) => errors)).toEqual([]);
});

test('without a time limit, a poll never ends, and without a running game, the IN GAME chip stays dark', async () => {
  const endlessVote = await widgetBrowser.open('gift_vote', { query: { ...query, secs: 0, g2: 5655 } });
  await endlessVote.sendEvent('onTiktokGift', gift());
  await endlessVote.advanceTime(4_000_000);
  // Both options have the same gift. All votes count for the first one.
  expect(await readDisplay(endlessVote)).toMatchObject({ state: 'live', scores: [1, 0] });
  expect(await endlessVote.countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });

  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_vote', {
    copyCount: 1,
    gameId: null,
    query,
  });
  await stream.sendGifts([gift()]);
  await stream.advanceTime(11_000);
  expect(await readDisplay(stream.copies[0] as WidgetPage)).toMatchObject({ state: 'end', isInGame: false });
  expect(stream.firedActions).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('the poll causes no error in a frame of %i × %i px', async (width, height) => {
  const { sendEvent, advanceTime, errors } = await widgetBrowser.open('gift_vote', { width, height, query });
  await sendEvent('onTiktokGift', gift());
  await advanceTime(20_000);
  expect(errors).toEqual([]);
});
