/*
 * Drives the auction widget in a browser and compares what it shows with the bids it was sent. All
 * tests share one browser, which is opened before the first of them and closed after the last.
 * Typically `bid` builds a gift, a simulated stream or a single page delivers it, the widget's
 * time is advanced by a chosen amount, and `readDisplay` reads the result. The expected clocks and
 * states follow from `query`: an auction lasts 20 seconds, a late new leader sets the clock to 10,
 * and the next auction waits for a pause of 5.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { FRAME_SIZES, readTexts, findCutOffTexts } from './readTexts.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('auction');
});
afterAll(() => widgetBrowser.close());

/**
 * These times are in seconds, but `advanceTime` takes milliseconds. The steps in the tests are
 * added up from these values, so changing one of them shifts many expected clocks and states.
 */
const query = { secs: 20, snipe: 10, gap: 5, wg: 'ollies-stack', ka: 'tnt' };
/**
 * `fields` is spread last, so a caller can override the defaults, for example to turn a bid into a
 * test gift.
 */
const bid = (sender: string, coins: number, fields: Partial<GiftEvent> = {}) =>
  gift({ sender, nickname: '', coins, ...fields });

/**
 * Merges the state that the page reports through `__auction` with the texts on screen. `overtime`
 * and `sold`, which some tests check, have no selector here, so they come from the page's state
 * even though the cast doesn't list them.
 */
const readDisplay = async (widget: WidgetPage) => {
  const state = await widget.page.evaluate(() =>
    (window as unknown as { __auction: () => { state: string; n: number; bids: string[] } }).__auction(),
  );
  const selectors = { clock: '.wk-clock', leader: '.name', call: '.call', saleTo: '.to', sub: '.sub' };
  const isInGame = (await widget.page.locator('.wk-ingame.on').count()) > 0;
  return { ...state, ...(await readTexts(widget, selectors)), isInGame };
};

test('all copies sell to the same viewer, the game runs one action, and late bids open the next auction', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'auction', { query });
  const expectOnAllCopies = async (expected: object) => {
    for (const copy of stream.copies) expect(await readDisplay(copy)).toMatchObject(expected);
  };
  // The streak adds up to a single bid of 10. Lou then bids 10 as well but doesn't take the lead:
  // on a tie, the earlier bidder stays ahead.
  await stream.sendGifts(streak(10, { sender: 'mia', nickname: '' }), 10);
  await stream.sendGifts([bid('lou', 10)], 10);
  await expectOnAllCopies({ state: 'live', leader: '@mia', bids: ['mia:10', 'lou:10'], overtime: false });
  // The leader bids again. Only a bid by a new leader would extend the auction.
  await stream.advanceTime(17_000);
  await stream.sendGifts([bid('mia', 1)], 10);
  await expectOnAllCopies({ call: 'GOING ONCE…', overtime: false });
  // About 3 seconds are left when Kim takes the lead with 50 against Mia's 11, so the clock goes
  // back up to 10 seconds. The tags in the name must appear as plain text.
  await stream.sendGifts([bid('<b>kim</b>', 50)], 10);
  await expectOnAllCopies({ leader: '@<b>kim</b>', call: '', clock: '0:10', overtime: true });
  await stream.advanceTime(8600);
  await expectOnAllCopies({ call: 'GOING TWICE…' });
  // 8,600 + 2,000 ms is just past the extended 10 seconds, so the sale is about 600 ms old here.
  await stream.advanceTime(2000);
  await expectOnAllCopies({ state: 'sold', saleTo: 'TO @<b>kim</b> — 50 COINS', isInGame: true });
  // Each copy has sold to Kim, but the game must run the action once, not once per copy.
  expect(stream.firedActions.map(({ sender, actionId }) => [sender, actionId])).toEqual([
    ['<b>kim</b>', 'tnt'],
  ]);
  // These bids fall into the pause. They must not change the finished sale, but they are kept and
  // open auction 2 when the 5 seconds are over.
  await stream.sendGifts([bid('lou', 3), bid('mia', 2)]);
  await expectOnAllCopies({ state: 'sold', n: 1 });
  await stream.advanceTime(5000);
  await expectOnAllCopies({ state: 'live', n: 2, bids: ['lou:3', 'mia:2'], isInGame: false });
  expect(stream.getErrors()).toEqual([]);
});

test('a bid right after the end doesn’t reopen the auction, even on a copy whose timers are late', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'auction', { query });
  await stream.sendGifts([bid('mia', 10)], 0);
  const [firstCopy, lateCopy] = stream.copies as [WidgetPage, WidgetPage];
  await firstCopy.advanceTime(20_010);
  // On this copy, the auction's time is over too, but no timer has run since then.
  await lateCopy.page.evaluate(() => {
    // The original function is bound and kept first, because the replacement would otherwise call
    // itself endlessly. Only the clock jumps ahead; timers that are due don't run. The copy must
    // therefore notice from the time alone that Lou's bid of 50 came after the end.
    const now = performance.now.bind(performance);
    performance.now = () => now() + 20_010;
  });
  await stream.sendGifts([bid('lou', 50)], 0);
  for (const copy of stream.copies) {
    expect(await readDisplay(copy)).toMatchObject({ state: 'sold', saleTo: 'TO @mia — 10 COINS' });
  }
});

test('after a changed setting, an auction keeps its bids, its clock and its winner', async () => {
  // Only the volume differs between the pages, so their auctions have the same rules.
  const openAuction = (vol: number) => widgetBrowser.open('auction', { query: { ...query, vol } });
  const [oldPage, nextPage, thirdPage] = [
    await openAuction(40),
    await openAuction(10),
    await openAuction(20),
  ];
  for (const event of [bid('mia', 1000), bid('lou', 7)]) await oldPage.sendEvent('onTiktokGift', event);
  await oldPage.advanceTime(12_000);
  // Lou's second bid goes to the new page only. The total of 12 is the 7 from the old page plus
  // these 5, so the moved state and the new bid must be added up, with neither replacing the
  // other. The clock shows 20 − 12 = 8 seconds.
  await moveStateToNewPage(oldPage, nextPage, () => nextPage.sendEvent('onTiktokGift', bid('lou', 5)));
  expect(await readDisplay(nextPage)).toMatchObject({
    state: 'live',
    clock: '0:08',
    bids: ['mia:1000', 'lou:12'],
  });
  // Both pages pass the end of the auction, at 12,000 + 8,100 ms. Only the new page may request
  // the action, or the sale would run twice.
  for (const widget of [oldPage, nextPage]) await widget.advanceTime(8100);
  expect([await oldPage.getActionRequests(), await nextPage.getActionRequests()]).toMatchObject([
    [],
    [{ actionId: 'tnt', sender: 'mia' }],
  ]);

  // This bid comes during the pause, so the move has to carry over two things: the finished sale
  // to Mia, and Kim's bid that is waiting for auction 2.
  await nextPage.sendEvent('onTiktokGift', bid('kim', 3));
  await moveStateToNewPage(nextPage, thirdPage);
  expect(await readDisplay(thirdPage)).toMatchObject({ state: 'sold', saleTo: 'TO @mia — 1,000 COINS' });
  await thirdPage.advanceTime(5000);
  expect(await readDisplay(thirdPage)).toMatchObject({ state: 'live', n: 2, bids: ['kim:3'] });
  expect([oldPage, nextPage, thirdPage].flatMap(({ errors }) => errors)).toEqual([]);
});

test.each([
  ['a viewer bids with a test gift', {}, { test: true }, 'ollies-stack', 0],
  ['no game is running', {}, {}, null, 1],
  ['all pictures and sounds are missing', { areMediaFilesMissing: true }, {}, 'another game', 1],
])('an auction ends with a sale even if %s', async (_, options, giftFields, gameId, requestCount) => {
  // `options` is spread last and can override the defaults. With `copyCount` 1, the requests of a
  // single page can be counted.
  const stream = await simulateStreamWithCopies(widgetBrowser, 'auction', {
    copyCount: 1,
    gameId,
    query: { ...query, gap: 0 },
    ...options,
  });
  const [widget] = stream.copies as [WidgetPage];
  // In the first case only Mia's bid is a test gift. Lou wins with a real bid, and still no action
  // is requested: one test bid is enough to make the whole auction a test.
  await stream.sendGifts([bid('mia', 5, giftFields), bid('lou', 9)]);
  await stream.advanceTime(21_000);
  expect(await readDisplay(widget)).toMatchObject({
    state: 'sold',
    saleTo: 'TO @lou — 9 COINS',
    isInGame: false,
  });
  expect(await widget.getActionRequests()).toHaveLength(requestCount);
  // In the other two cases the widget does request the action, but the game doesn't run it,
  // because no game or a different one is running. That is also why the IN GAME chip stays off.
  expect(stream.firedActions).toEqual([]);
  // Without a pause between auctions, the result stays visible until the next bid.
  await stream.advanceTime(60_000);
  expect(await readDisplay(widget)).toMatchObject({ state: 'sold' });
  // A result that stays visible must not keep the page drawing.
  expect((await widget.countFramesAndAnimations(5000)).frames).toBe(0);
  await stream.sendGifts([bid('kim', 1)]);
  expect(await readDisplay(widget)).toMatchObject({ state: 'live', n: 2, bids: ['kim:1'] });
  expect(stream.getErrors()).toEqual([]);
});

test('a bid of 1 is written as "1 coin", for the leader, for the others and for the winner', async () => {
  const widget = await widgetBrowser.open('auction', { query });
  const readUnits = () => readTexts(widget, { leaderUnit: '.bid small', otherUnit: '.place small' });
  // Both bid 1 coin. Mia bid first and leads, so Lou's bid is the one that fills the other place.
  for (const sender of ['mia', 'lou']) await widget.sendEvent('onTiktokGift', bid(sender, 1));
  expect(await readUnits()).toEqual({ leaderUnit: 'COIN', otherUnit: 'COIN' });
  await widget.advanceTime(21_000);
  expect(await readDisplay(widget)).toMatchObject({ saleTo: 'TO @mia — 1 COIN' });
  await widget.advanceTime(5000);
  await widget.sendEvent('onTiktokGift', bid('mia', 2));
  // Mia is the only bidder in the new auction, so there is no other place to read and its text is
  // empty.
  expect(await readUnits()).toEqual({ leaderUnit: 'COINS', otherUnit: '' });
});

test('below the minimum bid, the widget shows the highest bid, and the preview on Studio’s canvas never sells', async () => {
  const widget = await widgetBrowser.open('auction', { query: { ...query, min: 500 } });
  expect(await readDisplay(widget)).toMatchObject({
    state: 'idle',
    clock: '0:20',
    sub: 'OPENS AT 500 COINS',
  });
  // 400 is below the minimum of 500, so the auction doesn't start, but the bidder is named to show
  // how far the bidding has come.
  await widget.sendEvent('onTiktokGift', bid('mia', 400));
  expect(await readDisplay(widget)).toMatchObject({ state: 'idle', sub: '@mia BID 400 — OPENS AT 500' });
  // The preview never shows the last seconds, even if an auction is short.
  const preview = await widgetBrowser.open('auction', { query: { ...query, secs: 10, frame: 1 } });
  expect(await readDisplay(preview)).toMatchObject({ state: 'live', overtime: false });
  // Six times the length of this auction, and the preview is still in its first one.
  await preview.advanceTime(60_000);
  expect(await readDisplay(preview)).toMatchObject({ state: 'live', n: 1, sold: '', saleTo: '' });
});

test.each(FRAME_SIZES)(
  'in a frame of %i × %i px, no text is cut off in any language',
  async (width, height) => {
    const textSelector = '.title, .item, .ask, .sub, .label, .name, .call, .to, .place .wk-num';
    const options = { width, height, query: { ...query, min: 100 } };
    const cutOffTexts = await findCutOffTexts(
      widgetBrowser,
      'auction',
      options,
      textSelector,
      async ({ sendEvent, advanceTime }, checkTexts) => {
        await checkTexts();
        await sendEvent('onTiktokGift', bid('a_handle_of_twenty_four_', 99));
        await checkTexts();
        // `__proto__` would go wrong if bidders were looked up as keys of a plain object. The
        // others test right-to-left text and a long handle.
        for (const sender of ['__proto__', 'لیلی', 'a_handle_of_twenty_four_']) {
          await sendEvent('onTiktokGift', bid(sender, 99_999));
        }
        await advanceTime(100);
        await checkTexts();
        await advanceTime(18_000);
        await checkTexts();
        // After about 18.1 of the 20 seconds, Lou's bid takes the lead and extends the auction to
        // 10 seconds. The checks that follow see the extended auction after 100 ms, and the sale
        // after 11,100 ms.
        await sendEvent('onTiktokGift', bid('lou', 1_000_000));
        for (const ms of [100, 11_000]) {
          await advanceTime(ms);
          await checkTexts();
        }
      },
    );
    expect(cutOffTexts).toEqual([]);
  },
);
