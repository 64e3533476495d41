/*
 * Checks the boss battle widget: gifts and likes take health from a boss, the gift that uses up
 * the rest knocks him out and triggers an action, and the next boss enters. Gifts are counted at
 * once, but the show takes seconds, so the tests look separately at the actions, which come early,
 * and at the display, which `readDisplay` reads at chosen moments. Time moves on only as far as a
 * test advances it, and a test that needs the first boss in place waits for `ENTER_MS` first. All
 * tests share one browser.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { FRAME_SIZES, readTexts, findCutOffTexts } from './readTexts.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('boss_battle');
});
afterAll(() => widgetBrowser.close());

/**
 * With these values each boss starts with 100 health, including later ones, so 100 coins are one
 * knockout.
 */
const query = { hp: 100, grow: 100, wg: 'ollies-stack', ka: 'tnt' };
/** The time until the first boss has entered, in ms. */
const ENTER_MS = 800;

/**
 * Cards marked `away` are left out, so that the knockout and the top list are read from the
 * current card. `tops` is a list in ranking order, which is why it isn't read with the single
 * texts.
 */
const readDisplay = async (widget: WidgetPage) => {
  const card = '.card:not(.away)';
  const texts = await readTexts(widget, { level: '.badge b', health: '.hp', out: `${card} .blow bdi` });
  const tops = await widget.page.locator(`${card} .top bdi`).allTextContents();
  return { ...texts, tops, isInGame: (await widget.page.locator('.wk-ingame.on').count()) > 0 };
};

test('three knockouts at once are shown one after another, but their actions run immediately', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'boss_battle', { query });
  await stream.advanceTime(ENTER_MS);
  // Mia's 60 and Lou's 40 finish boss 1. Kim's 5,000 finish boss 2 only: the surplus is dropped
  // and doesn't hit the next boss. Mia's 30 and Leo's 70 finish boss 3, and boss 4 is left with
  // full health.
  await stream.sendGifts(
    [
      gift({ sender: 'mia', coins: 60 }),
      ...streak(40, { sender: 'lou' }),
      gift({ sender: '<b>kim</b>', coins: 5000 }),
      gift({ sender: 'mia', coins: 30 }),
      gift({ sender: 'leo', coins: 70 }),
    ],
    10,
  );
  await stream.advanceTime(400);
  // The three actions have run, although the display is still busy with the first knockout.
  expect(stream.firedActions.map(({ sender }) => sender)).toEqual(['lou', '<b>kim</b>', 'leo']);

  const expectOnAllCopies = async (expected: object) => {
    for (const copy of stream.copies) expect(await readDisplay(copy)).toMatchObject(expected);
  };
  // The top list holds only the coins given to the boss on show: Mia's 60 before Lou's 40. For
  // boss 3 it starts again, with Leo's 70 before Mia's 30.
  await stream.advanceTime(2500);
  await expectOnAllCopies({ level: '1', out: '@lou', tops: ['@mia', '@lou'], isInGame: true });
  await stream.advanceTime(1300);
  await expectOnAllCopies({ level: '2', out: '', isInGame: false });
  // This knockout is shorter, because the next one is waiting.
  await stream.advanceTime(1500);
  await expectOnAllCopies({ level: '2', out: '@<b>kim</b>' });
  await stream.advanceTime(1100);
  await expectOnAllCopies({ level: '3' });
  await stream.advanceTime(3000);
  await expectOnAllCopies({ level: '3', out: '@leo', tops: ['@leo', '@mia'], isInGame: true });
  await stream.advanceTime(3000);
  await expectOnAllCopies({ level: '4', out: '', health: '100 / 100' });
  expect(stream.firedActions).toHaveLength(3);
  expect(stream.getErrors()).toEqual([]);
});

test('if the copies have different totals, the game only runs the actions of the oldest copy', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'boss_battle', {
    copyCount: 1,
    query,
    hasReducedMotion: true,
  });
  await stream.sendGifts([gift({ coins: 60 })], 5000);
  await stream.openLateCopy();
  // Mia's gift knocks out the first copy's boss. The late copy has missed the first 60 coins, so its boss is
  // only knocked out by Lou's gift. The game must only run the first copy's action.
  await stream.sendGifts([gift({ sender: 'mia', coins: 50 }), gift({ sender: 'lou', coins: 60 })], 5000);
  expect(stream.firedActions.map(({ sender }) => sender)).toEqual(['mia']);
  // Takes the oldest copy out of the stream, so the late copy is now the oldest. Without this
  // step, Kim's 100 coins would knock out the first copy's boss too, and the result wouldn't show
  // that the late copy had taken over.
  stream.copies.shift();
  await stream.sendGifts([gift({ sender: 'kim', coins: 100 })], 5000);
  expect(stream.firedActions.map(({ sender }) => sender)).toEqual(['mia', 'kim']);
});

test.each([
  ['for a test gift', {}, { test: true }, 'ollies-stack'],
  ['without a running game', {}, {}, null],
  ['without pictures and sounds', { areMediaFilesMissing: true }, { test: true }, 'ollies-stack'],
  ['with reduced motion', { hasReducedMotion: true }, { test: true }, 'ollies-stack'],
])('the whole show plays, but the IN GAME chip stays dark: %s', async (_, options, giftFields, gameId) => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'boss_battle', {
    copyCount: 1,
    gameId,
    query,
    ...options,
  });
  const [widget] = stream.copies as [WidgetPage];
  await stream.advanceTime(ENTER_MS);
  // 100 coins are exactly the boss's health, so a single gift is a knockout. The name checked
  // below is the default sender of `gift`.
  await stream.sendGifts([gift({ coins: 100, ...giftFields })]);
  await stream.advanceTime(2500);
  expect(await readDisplay(widget)).toMatchObject({ out: '@kayla', isInGame: false });
  await stream.advanceTime(2500);
  expect(await readDisplay(widget)).toMatchObject({ level: '2', health: '100 / 100' });
  expect(stream.firedActions).toEqual([]);
  expect(stream.getErrors()).toEqual([]);
});

test('gifts that come during a knockout hit the next boss after his entrance', async () => {
  const widget = await widgetBrowser.open('boss_battle', {
    query: { ...query, likes: 5 },
    areMediaFilesMissing: true,
  });
  await widget.advanceTime(ENTER_MS);
  // With `likes` at 5, these 250 likes take 10 health. Likes weaken a boss just as gifts do.
  await widget.sendEvent('onTiktokLike', { sender: 'lou', count: 250, totalLikeCount: 0 });
  await widget.advanceTime(600);
  expect(await readDisplay(widget)).toMatchObject({ health: '90 / 100' });
  // The first gift knocks out the boss, who has 90 health left, and its surplus is lost. The
  // second one arrives during the knockout and must be kept for the next boss.
  await widget.sendEvent('onTiktokGift', gift({ coins: 500 }));
  await widget.sendEvent('onTiktokGift', gift({ coins: 80 }));
  // Boss 2 is already on show but still has full health, because the waiting gift mustn't hit him
  // during his entrance. 700 ms later, its 80 coins have taken him to 20.
  await widget.advanceTime(4290);
  expect(await readDisplay(widget)).toMatchObject({ level: '2', health: '100 / 100' });
  await widget.advanceTime(700);
  expect(await readDisplay(widget)).toMatchObject({ level: '2', health: '20 / 100' });
  // The action was requested although all pictures and sounds are missing.
  expect(await widget.getActionRequests()).toHaveLength(1);
  await widget.advanceTime(2000);
  // When the show is over, the widget must stop drawing.
  expect((await widget.countFramesAndAnimations(5000)).frames).toBe(0);
});

test('a boss whose picture couldn’t be loaded gets it when the connection is back', async () => {
  const widget = await widgetBrowser.open('boss_battle', { query });
  const pictureUrls = /boss\/dragon/;
  // Set before time advances, so that no request for this picture can get through early.
  await widget.page.route(pictureUrls, (route) => route.abort());
  await widget.advanceTime(ENTER_MS);
  // Starts listening before the gift is sent. A request that fails before anyone listens would be
  // missed, and the test would wait in vain.
  const failedRequest = widget.page.waitForEvent('requestfailed');
  await widget.sendEvent('onTiktokGift', gift({ coins: 100 }));
  await widget.advanceTime(5000);
  await failedRequest;
  // From here on, the picture can be loaded again.
  await widget.page.unroute(pictureUrls);
  const dragon = widget.page.locator('.fit:not(.plain)[style*="dragon"]');
  // Each poll also advances the widget's time by a second, because a new attempt to load the
  // picture may depend on its timers.
  await expect.poll(() => widget.advanceTime(1000).then(() => dragon.count())).toBe(1);
});

test.each(FRAME_SIZES)(
  'in a frame of %i × %i px, no text is cut off in any language',
  async (width, height) => {
    const textSelector = '.name, .badge span, .plate, .label, .top .wk-num, .hp';
    const options = { width, height, query: { ...query, frame: 1 } };
    const cutOffTexts = await findCutOffTexts(
      widgetBrowser,
      'boss_battle',
      options,
      textSelector,
      async ({ sendEvent, advanceTime }, checkTexts) => {
        // Three gifts of 30 coins take 90 of the 100 health, so the boss stays and his top list is
        // filled with three awkward names: a special object key, right-to-left text and a long
        // one.
        for (const sender of ['__proto__', 'لیلی', 'a_name_of_thirty_letters_______']) {
          await sendEvent('onTiktokGift', gift({ sender, coins: 30 }));
        }
        await advanceTime(2500);
        await checkTexts();
      },
    );
    expect(cutOffTexts).toEqual([]);
  },
);
