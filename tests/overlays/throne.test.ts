/*
 * Plays the game of the `throne` widget: a gift that reaches the price makes its sender king and
 * raises the price, and a king who stays for the whole reign wins and leaves the throne empty.
 * Most tests use `simulateStreamWithCopies`, which delivers gifts to the copies and collects the
 * actions that run; the layout tests open the widget directly. `readDisplay` combines the widget's
 * own state with its visible texts, because announcements let the two differ for a while. So the
 * time that passes before a check decides which of them is already up to date.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { FRAME_SIZES, readTexts, findCutOffTexts } from './readTexts.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('throne');
});
afterAll(() => widgetBrowser.close());

/**
 * In these tests, `tnt` runs when somebody takes the throne, and `rain` when a king completes the
 * reign.
 */
const query = { decay: 0, wg: 'ollies-stack', ta: 'tnt', ka: 'rain' };
const createGift = (sender: string, coins: number, fields: Partial<GiftEvent> = {}) =>
  gift({ sender, nickname: '', coins, ...fields });

/**
 * The texts are spread after the state, so a text with the same key would replace a value of the
 * state. That is why the text of the price is called `cost`, while `price` stays a number.
 */
const readDisplay = async (widget: WidgetPage) => {
  const state = await widget.page.evaluate(() =>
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
  return { ...state, ...texts, isInGame: (await widget.page.locator('.wk-ingame.on').count()) > 0 };
};

test('all copies show how the throne is claimed, lost and won back', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'throne', { query: { ...query, reign: 20 } });
  const expectOnAllCopies = async (expected: object) => {
    for (const copy of stream.copies) expect(await readDisplay(copy)).toMatchObject(expected);
  };
  await expectOnAllCopies({
    name: 'CLAIM THE THRONE',
    cost: 'CLAIM IT FOR 1',
    reign: 'THE THRONE IS EMPTY',
  });
  await stream.sendGifts(streak(10, { sender: 'mia', nickname: '' }), 10);
  await stream.advanceTime(400);
  // The takeover is still being announced, so the banner shows the previous state.
  await expectOnAllCopies({
    king: 'mia',
    price: 2,
    ribbon: '@mia CLAIMS THE THRONE!',
    name: 'CLAIM THE THRONE',
  });
  await stream.advanceTime(4000);
  await expectOnAllCopies({ name: '@mia', cost: 'TAKE IT FOR 2 COINS', ribbon: '' });
  // Lou's gifts beat the price of 2 and raise it to 111. Kim's 55 coins are then too few for a
  // takeover and show up as the closest challenge.
  await stream.sendGifts([createGift('<b>lou</b>', 1), createGift('<b>lou</b>', 100)], 900);
  await expectOnAllCopies({ ribbon: '@<b>lou</b> DETHRONED @mia!', isInGame: true, price: 111 });
  await stream.sendGifts([createGift('kim', 55)]);
  await stream.advanceTime(3000);
  await expectOnAllCopies({ name: '@<b>lou</b>', closest: 'CLOSEST @kim 55 / 111' });
  // Together with the 3 s before, this completes Lou's reign of 20 s. The throne is empty again
  // and costs 1 coin, as at the start.
  await stream.advanceTime(17_000);
  await expectOnAllCopies({ king: null, price: 1, card: 'REIGNED 0:20', isInGame: true });
  await stream.advanceTime(5000);
  await expectOnAllCopies({ name: 'CLAIM THE THRONE', closest: '', foot: 'LONGEST REIGN @<b>lou</b> 0:20' });
  // Mia was dethroned before her time was up, so there is no `rain` for her.
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'mia'],
    ['tnt', '<b>lou</b>'],
    ['rain', '<b>lou</b>'],
  ]);
  expect(stream.getErrors()).toEqual([]);
});

test.each([
  ['with animations', {}],
  ['with reduced motion', { hasReducedMotion: true }],
  ['without pictures and sounds', { areMediaFilesMissing: true }],
])('after twenty takeovers in a second, the widget skips to the last one, %s', async (_, options) => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'throne', { copyCount: 1, query, ...options });
  const [widget] = stream.copies as [WidgetPage];
  // The coins double from gift to gift, from 10 up to 5,242,880, so that each gift beats the price
  // set by the one before and causes a takeover.
  await stream.sendGifts(
    Array.from({ length: 20 }, (__, i) => createGift(`viewer${i}`, 10 * 2 ** i)),
    50,
  );
  const { price, q } = await readDisplay(widget);
  expect(q).toBeGreaterThan(15);
  await stream.advanceTime(20_000);
  // The widget shortens large prices to millions with one decimal. A price of 5,770,000, for
  // example, gives 57.7, rounded to 58, and so 5.8M.
  const expectedCost = `TAKE IT FOR ${Math.round(price / 100_000) / 10}M COINS`;
  expect(await readDisplay(widget)).toMatchObject({
    price,
    q: 0,
    busy: false,
    name: '@viewer19',
    cost: expectedCost,
    ribbon: '',
  });
  // All takeovers came within a second. The launcher treats so quick requests for the same action as
  // duplicates, so the action runs only once.
  expect(stream.firedActions).toHaveLength(1);
  expect((await widget.countFramesAndAnimations(5000)).frames).toBe(0);
  expect(stream.getErrors()).toEqual([]);
});

test('a king who was crowned by a test gift fires no action, and without a running game, the IN GAME chip stays dark', async () => {
  const testStream = await simulateStreamWithCopies(widgetBrowser, 'throne', {
    copyCount: 1,
    query: { ...query, reign: 5 },
  });
  await testStream.sendGifts([createGift('mia', 5, { test: true })]);
  await testStream.advanceTime(9000);
  expect(await readDisplay(testStream.copies[0] as WidgetPage)).toMatchObject({
    card: 'REIGNED 0:05',
    isInGame: false,
  });
  // Neither the takeover nor the completed reign may request an action, since both come from a
  // test gift.
  expect(await testStream.copies[0]?.getActionRequests()).toEqual([]);

  const streamWithoutGame = await simulateStreamWithCopies(widgetBrowser, 'throne', {
    copyCount: 1,
    gameId: null,
    query,
  });
  await streamWithoutGame.sendGifts([createGift('mia', 5)]);
  await streamWithoutGame.advanceTime(800);
  expect(await readDisplay(streamWithoutGame.copies[0] as WidgetPage)).toMatchObject({
    ribbon: '@mia CLAIMS THE THRONE!',
    isInGame: false,
  });
  expect(streamWithoutGame.firedActions).toEqual([]);
});

test('a king whose time is up has won, even if a gift comes before the widget has checked the time', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'throne', {
    copyCount: 1,
    query: { ...query, reign: 5 },
  });
  await stream.sendGifts([createGift('mia', 50)], 4900);
  // Moves the clock from about 4.9 s to 5.1 s after Mia's gift without running the page's timers.
  // So the reign of 5 s is over, but the widget hasn't noticed when Lou's gift arrives.
  await stream.copies[0]?.page.evaluate(() => {
    const now = Date.now();
    Date.now = () => now + 200;
  });
  await stream.sendGifts([createGift('lou', 500)], 10);
  // The order matters: Mia's win has to be settled before Lou takes the throne. Otherwise Lou
  // would dethrone her and her `rain` would be missing.
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', 'mia'],
    ['rain', 'mia'],
    ['tnt', 'lou'],
  ]);
});

test('tilted announcements stay inside the frame and don’t cover the price', async () => {
  const { page, sendEvent, advanceTime } = await widgetBrowser.open('throne', {
    width: 460,
    height: 560,
    query: { ...query, reign: 5, lang: 'de' },
    hasReducedMotion: true,
  });
  // The bounding rectangle of a rotated element encloses its tilted corners, so a positive `top`
  // means that no corner sticks out above the frame.
  const getBounds = (selector: string) =>
    page.locator(selector).evaluate((element) => element.getBoundingClientRect());
  await sendEvent('onTiktokGift', createGift('a_handle_of_twenty_four_', 5));
  await advanceTime(800);
  expect((await getBounds('.ribbon .wk-plate')).top).toBeGreaterThan(0);
  // The reign of 5 s ends in this time, so the card with the result has replaced the ribbon.
  await advanceTime(6000);
  expect((await getBounds('.card .wk-plate')).top).toBeGreaterThan(0);
  expect((await getBounds('.chips')).bottom).toBeLessThan((await getBounds('.price .label')).top);
});

test.each(FRAME_SIZES)(
  'in a frame of %i × %i px, no text is cut off in any language',
  async (width, height) => {
    const textSelector = '.title, .banner bdi, .wk-plate, .reign, .price > div, .challenger, .foot';
    // A reign of two hours can't end during the test, so the king and the challenger stay in view.
    const options = { width, height, query: { ...query, reign: 7200 } };
    const cutOffTexts = await findCutOffTexts(
      widgetBrowser,
      'throne',
      options,
      textSelector,
      async ({ sendEvent, advanceTime }, checkTexts) => {
        await checkTexts();
        // `__proto__` is a handle that a plain object can't store as an ordinary key. The last
        // sender gives less than the one before, so two long handles are shown at once, as king
        // and as challenger.
        for (const [sender, coins] of [
          ['__proto__', 100],
          ['a_handle_of_twenty_four_', 99_999],
          ['a_second_one_as_long_as_', 80_000],
        ] as const) {
          await sendEvent('onTiktokGift', createGift(sender, coins));
          await advanceTime(1200);
          await checkTexts();
        }
        await advanceTime(5000);
        await checkTexts();
      },
    );
    expect(cutOffTexts).toEqual([]);
  },
);
