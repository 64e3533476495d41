/*
 * Tests the tug-of-war widget, in which gifts pull for a red team (a) or a blue team (b) until a
 * round ends. The tests send gifts, advance a controlled clock through the round and the result
 * that follows, and compare the widget's own state with its page. Some run through a simulated
 * stream that records which actions are fired, others open a single page to check the replacement
 * of pages, layout, colors or idle behavior. The last test measures the figures' image files
 * against the numbers in `FIGURES`.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Figure, FIGURES } from '../../src/overlays/widgets/tug_war/figures.ts';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('tug_war');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 760, height: 300 };
/**
 * Rounds last ten seconds here, which the time steps below rely on. `aa` is the action for a win
 * of the first team and `ab` the one for the second.
 */
const query = { secs: 10, wg: 'ollies-stack', aa: 'tnt', ab: 'rain' };
const blueGift = (fields = {}) => gift({ giftId: 5269, coins: 1, ...fields });

/**
 * Merges the state that the widget exposes with what is visible on the page. `banner` is undefined
 * while the banner is hidden. In the state, `winner` is 0 for the first team, 1 for the second,
 * and -1 for none.
 */
const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    ...(window as unknown as { __tug: () => object }).__tug(),
    banner: document.querySelector<HTMLElement>('.banner:not([hidden]) .plate')?.textContent,
    isInGame: document.querySelector('.wk-ingame.on') !== null,
  }));

test('all copies show the same winner, the game runs one action, and late gifts count in the next round', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'tug_war', { ...frameSize, query });
  await stream.sendGifts(streak(10), 50);
  // The nickname contains markup, and it must reach the action as plain, unchanged text. With 30
  // coins against 10, the blue team wins.
  await stream.sendGifts([blueGift({ sender: 'mia', nickname: '<b>Mia</b>', coins: 30 })]);
  await stream.advanceTime(10_000);
  for (const copy of stream.copies) {
    expect(await readDisplay(copy)).toMatchObject({
      state: 'end',
      round: 1,
      a: 10,
      b: 30,
      winner: 1,
      banner: 'BLUE WINS!',
      isInGame: true,
    });
  }
  // Each copy has reached the same result by itself, but the action must run once, not once per
  // copy.
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['rain', '<b>Mia</b>'],
  ]);

  // This gift comes while the result is shown. The finished score stays at 10, and the 7 coins
  // wait in `bank`, which has one entry per team.
  await stream.sendGifts([gift({ coins: 7 })]);
  const [firstCopy] = stream.copies as [WidgetPage];
  expect(await readDisplay(firstCopy)).toMatchObject({ state: 'end', a: 10, bank: [7, 0] });
  // After the pause, the banked coins become the opening score of the next round, so 7 to 0 is
  // enough for a red win ten seconds later without any further gift.
  await stream.advanceTime(6000);
  expect(await readDisplay(firstCopy)).toMatchObject({ state: 'live', a: 7, b: 0, isInGame: false });
  await stream.advanceTime(10_000);
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['rain', '<b>Mia</b>'],
    ['tnt', 'Kayla'],
  ]);
  expect(stream.getErrors()).toEqual([]);
});

test('after a changed setting, a round and its result continue', async () => {
  const openWidget = (vol: number) =>
    widgetBrowser.open('tug_war', { ...frameSize, query: { ...query, vol } });
  // The three pages differ only in their volume, which stands for a changed setting. Each has its
  // own clock, so time has to be advanced on each page separately.
  const [oldPage, nextPage, thirdPage] = [await openWidget(40), await openWidget(10), await openWidget(20)];
  for (const event of [gift({ coins: 30 }), blueGift({ coins: 20 })])
    await oldPage.sendEvent('onTiktokGift', event);
  await oldPage.advanceTime(9000);
  // Simulate that the new page has loaded slowly: by its clock, the round is already over. A gift that
  // arrives while the page is being replaced must still count for this round.
  await nextPage.advanceTime(12_000);
  await moveStateToNewPage(oldPage, nextPage, () =>
    nextPage.sendEvent('onTiktokGift', blueGift({ coins: 15, msgId: 'late' })),
  );
  for (const widget of [oldPage, nextPage]) await widget.advanceTime(100);
  // The late 15 coins turn 30:20 into 30:35 and so change the winner. Had they been banked for the
  // next round, red would have won.
  expect(await readDisplay(nextPage)).toMatchObject({ state: 'end', a: 30, b: 35, winner: 1 });
  // Only the page that has taken over may ask for the action. A request from the old page as well
  // would run it twice.
  expect([await oldPage.getActionRequests(), await nextPage.getActionRequests()]).toMatchObject([
    [],
    [{ actionId: 'rain' }],
  ]);

  // The next replacement happens during the result. The banner, the round number and the banked 7
  // coins all have to move along, though no round is running.
  await nextPage.sendEvent('onTiktokGift', gift({ coins: 7, msgId: 'next' }));
  await moveStateToNewPage(nextPage, thirdPage);
  expect(await readDisplay(thirdPage)).toMatchObject({
    state: 'end',
    round: 1,
    banner: 'BLUE WINS!',
    bank: [7, 0],
  });
  // Long enough for the rest of the result to pass. The score of 7 then shows that the bank was
  // carried over and used.
  await thirdPage.advanceTime(6400);
  expect(await readDisplay(thirdPage)).toMatchObject({ state: 'live', a: 7, b: 0, banner: undefined });
  expect([oldPage, nextPage, thirdPage].flatMap(({ errors }) => errors)).toEqual([]);
});

test('a gift after 0:00 counts in the next round, even if the countdown hasn’t been updated yet', async () => {
  const widget = await widgetBrowser.open('tug_war', { ...frameSize, query });
  await widget.sendEvent('onTiktokGift', gift());
  await widget.page.evaluate(
    (event) => {
      const { listeners } = window as unknown as { listeners: { onTiktokGift: (event: unknown) => void } };
      // The timer is set inside the page, so the gift arrives at the very moment when the round is
      // over, between two updates of the display. Sending it from the test after advancing the
      // clock would let the widget update first.
      setTimeout(() => listeners.onTiktokGift(event), 10_000);
    },
    blueGift({ coins: 5 }),
  );
  await widget.advanceTime(10_010);
  // If the 5 coins still counted for the old round, blue would win 5 to 1. Instead, red wins 1 to
  // 0, and they are in the second entry of the bank.
  expect(await readDisplay(widget)).toMatchObject({ state: 'end', a: 1, b: 0, winner: 0, bank: [0, 5] });
});

test('a draw and a round with a test gift fire no action, but the next round does', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'tug_war', {
    ...frameSize,
    copyCount: 1,
    query,
    areMediaFilesMissing: true,
  });
  const [widget] = stream.copies as [WidgetPage];
  // One coin for each team makes a draw, which has no winner and therefore nobody whose action
  // could be fired.
  await stream.sendGifts([gift(), blueGift()]);
  await stream.advanceTime(11_000);
  expect(await readDisplay(widget)).toMatchObject({ winner: -1, banner: 'DRAW!' });
  await stream.advanceTime(6000);
  // One test gift marks the whole round as `tainted`. Red still wins on the display, but the
  // result must not reach the game.
  await stream.sendGifts([gift({ test: true })]);
  await stream.advanceTime(11_000);
  expect(await readDisplay(widget)).toMatchObject({ winner: 0, tainted: true, isInGame: false });
  // Covers both rounds so far, the draw and the one with the test gift.
  expect(stream.firedActions).toEqual([]);
  await stream.advanceTime(6000);
  await stream.sendGifts([gift()]);
  await stream.advanceTime(11_000);
  expect(stream.firedActions).toHaveLength(1);
  // The mark doesn't carry over to the next round, and rounds without an action still count, so
  // this is round 3.
  expect(await readDisplay(widget)).toMatchObject({ round: 3, isInGame: true });
  expect(stream.getErrors()).toEqual([]);
});

test('in the mode "goal", the lead decides a round, including gifts that came during the previous result', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'tug_war', {
    ...frameSize,
    copyCount: 1,
    query: { ...query, mode: 'goal', goal: 50, restart: 2000, na: 'GIRLS', gb: 5655 },
  });
  const [widget] = stream.copies as [WidgetPage];
  // One coin short of the goal of 50, so there is no winner yet, even though red leads 49 to 0.
  await stream.sendGifts([gift({ coins: 49 })]);
  expect(await readDisplay(widget)).toMatchObject({ state: 'live', winner: -1 });
  // Here, both teams are bound to the same gift. It must count for the first team.
  await stream.sendGifts([gift({ coins: 1 }), gift({ coins: 80 })]);
  expect(await readDisplay(widget)).toMatchObject({
    state: 'end',
    a: 50,
    banner: 'GIRLS WIN!',
    bank: [80, 0],
  });
  // `restart` is in milliseconds, so 2100 is just past the pause of 2000.
  await stream.advanceTime(2100);
  expect(await readDisplay(widget)).toMatchObject({ state: 'live', a: 80 });
  // The new round opens with 80 coins, already over the goal. It is still live right after the
  // restart and must end by itself shortly afterwards, without waiting for another gift.
  await stream.advanceTime(1200);
  expect(await readDisplay(widget)).toMatchObject({ state: 'end', round: 2 });
  expect(stream.firedActions).toHaveLength(2);
});

test('long names leave enough space for the winner’s banner, and the strongest pull keeps the team inside the frame', async () => {
  // One name is long in Latin letters, and the other is Arabic, which runs from right to left.
  const names = { na: 'THE GIRLS FROM NEXT DOOR', nb: 'فريق الأزرق الكبير' };
  const widget = await widgetBrowser.open('tug_war', { ...frameSize, query: { ...query, ...names } });
  const getBounds = (selector: string) =>
    widget.page
      .locator(selector)
      .evaluate((element) => element.getBoundingClientRect().toJSON() as { left: number; right: number });
  await widget.sendEvent('onTiktokGift', gift({ coins: 30_000 }));
  // The position is checked every 100 ms for 1.5 seconds, not just once at the end, because the
  // figure could leave the frame in the middle of its movement and come back.
  for (let step = 0; step < 15; step++) {
    await widget.advanceTime(100);
    expect((await getBounds('.puller.a')).left).toBeGreaterThan(0);
  }
  // Together with the 1.5 seconds above, this passes the end of the ten-second round, so the
  // banner is visible and can be measured between the two name plates.
  await widget.advanceTime(9000);
  const [red, banner, blue] = await Promise.all(
    ['.a > .plate', '.banner .plate', '.b > .plate'].map(getBounds),
  );
  expect(banner!.left).toBeGreaterThan(red!.right);
  expect(banner!.right).toBeLessThan(blue!.left);
  // The banner must also be wide enough to be readable.
  expect(banner!.right - banner!.left).toBeGreaterThan(frameSize.width / 3);
});

test.each([
  ['ru', 300],
  ['pt', 600],
])('a high score doesn’t cut off the team names (%s, %i px high)', async (lang, height) => {
  const { sendEvent, advanceTime, page } = await widgetBrowser.open('tug_war', {
    ...frameSize,
    height,
    query: { ...query, lang },
  });
  for (const event of [gift({ coins: 9876 }), blueGift({ coins: 5432 })])
    await sendEvent('onTiktokGift', event);
  await advanceTime(1000);
  // Both widths are rounded to whole pixels, so a difference of one pixel is no sign of a cut-off
  // name.
  const areCutOff = (names: Element[]) => names.map((name) => name.scrollWidth > name.clientWidth + 1);
  expect(await page.locator('.team .name').evaluateAll(areCutOff)).toEqual([false, false]);
});

test('a team with a pale color has dark letters, and any other team white ones', async () => {
  const { page } = await widgetBrowser.open('tug_war', {
    ...frameSize,
    query: { ca: '#fff', cb: '#1cb0f6' },
  });
  // The elements come in document order: the two team plates, then the two gift prompts. The
  // expected colors therefore alternate between dark for the white team and white for the blue
  // one.
  const getColors = (plates: Element[]) => plates.map((plate) => getComputedStyle(plate).color);
  expect(await page.locator('.team > .plate, .prompt .gift').evaluateAll(getColors)).toEqual([
    'rgb(26, 18, 6)',
    'rgb(255, 255, 255)',
    'rgb(26, 18, 6)',
    'rgb(255, 255, 255)',
  ]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])(
  'in a frame of %i × %i px, the widget causes no error, and requests no frames once nothing moves',
  async (width, height) => {
    const { sendEvent, advanceTime, errors, countFramesAndAnimations } = await widgetBrowser.open('tug_war', {
      width,
      height,
      query,
    });
    await sendEvent('onTiktokGift', gift());
    // Covers the whole round, its result and the time after it, so that nothing should be moving
    // when the frames are counted.
    await advanceTime(25_000);
    expect(errors).toEqual([]);
    expect(await countFramesAndAnimations(5000)).toMatchObject({ frames: 0 });
  },
);

/**
 * Runs in the page. Returns the aspect ratio of a picture, how far the figure extends in 16 directions (as
 * shares of the picture's size), and how bright its rope hand is.
 */
const measurePicture = async ([pictureUrl, fistPosition]: readonly [string, readonly [number, number]]) => {
  // As the function is passed to the page as source text, it can use its arguments and the
  // browser's globals but nothing from this module.
  const image = new Image();
  image.src = pictureUrl;
  await image.decode();
  const { width, height } = image;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, width, height);
  // Starts below any possible distance, so the first solid pixel sets a value even in directions
  // where all distances are negative.
  const reachByDirection = Array.from({ length: 16 }, () => -Infinity);
  for (let i = 0; i < width * height; i++) {
    // Each pixel takes four bytes, the last being its opacity. Pixels that are less than half
    // opaque, such as soft edges and shadows, don't count as part of the figure.
    if ((data[4 * i + 3] ?? 0) < 128) continue;
    for (const [direction, maxReach] of reachByDirection.entries()) {
      // Sixteen steps of 22.5° make a full circle. As y grows downwards, direction 4 points down
      // and direction 12 up.
      const angle = (direction * Math.PI) / 8;
      // Projects the pixel onto the direction. A pixel at (0.5, 0.25) has the distance 0.5 in
      // direction 0, 0.25 in direction 4, and -0.5 in direction 8.
      const distance =
        ((i % width) / width) * Math.cos(angle) + (Math.floor(i / width) / height) * Math.sin(angle);
      if (distance > maxReach) reachByDirection[direction] = distance;
    }
  }
  const handPixel = context.getImageData(
    Math.round(fistPosition[0] * width),
    Math.round(fistPosition[1] * height),
    1,
    1,
  ).data;
  // The minimum includes the opacity, so a hand position that hits a transparent spot gives 0 and
  // fails the brightness check, as does a strongly colored one.
  return { aspect: width / height, reachByDirection, handBrightness: Math.min(...handPixel) };
};

test.each(Object.entries<Figure>(FIGURES))(
  'the sizes in `FIGURES` match the pictures of the %s figure',
  async (name, figure) => {
    const { page } = await widgetBrowser.open('tug_war', frameSize);
    // A data URL lets the page load a file from the disk, and it doesn't lock the canvas against
    // reading its pixels.
    const loadPicture = (pose: string) =>
      `data:image/png;base64,${readFileSync(`src/overlays/art/tug/${name}_${pose}.png`, 'base64')}`;
    const { aspect, reachByDirection, handBrightness } = await page.evaluate(measurePicture, [
      loadPicture('pull'),
      figure.fist,
    ] as const);
    // Just the aspect ratio is used for this pose; the hand position is passed because the
    // function expects one.
    const { aspect: winAspect } = await page.evaluate(measurePicture, [
      loadPicture('win'),
      figure.fist,
    ] as const);
    expect(aspect).toBeCloseTo(figure.aspect, 2);
    expect(winAspect).toBeCloseTo(figure.winAspect, 2);
    // The hand must be bright, because the figure wears white gloves.
    expect(handBrightness).toBeGreaterThan(190);
    for (const [direction, distance] of reachByDirection.entries()) {
      const angle = (direction * Math.PI) / 8;
      // The farthest point of a polygon in any direction is one of its corners, so it is enough to
      // project the corners, with the same formula as for the pixels.
      const hullDistance = Math.max(
        ...figure.outline.map(([x, y]) => x * Math.cos(angle) + y * Math.sin(angle)),
      );
      // Allows 2% of the picture's size. Dents in the outline go unnoticed, because only the
      // farthest points are compared.
      expect(Math.abs(hullDistance - distance)).toBeLessThan(0.02);
    }
  },
);
