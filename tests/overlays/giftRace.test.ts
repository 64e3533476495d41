import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { type SimulatedStream, simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_race');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 760, height: 440 };
const query = { lanes: 2, wait: 0, gap: 3, likes: 10, wg: 'ollies-stack', ka: 'tnt' };

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const readText = (selector: string) =>
      document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim();
    return {
      ...(window as unknown as { __race: () => { phase: string; race: number } }).__race(),
      status: readText('.status'),
      queue: readText('.queue'),
      wins: readText('.finish:not([hidden]) .wins'),
      isInGame: document.querySelector('.wk-ingame.on') !== null,
    };
  });

const sendLike = ({ sendEvent }: Pick<SimulatedStream, 'sendEvent'>, sender: string, count = 25) =>
  sendEvent('onTiktokLike', { sender, count, totalLikeCount: 0 });

test('all copies show the same winner in each race, and the game runs one action for each win', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_race', { ...frameSize, query });
  await sendLike(stream, 'mia');
  expect(await readDisplay(stream.copies[0] as WidgetPage)).toMatchObject({
    status: '1 MORE RACER TO START!',
  });
  await sendLike(stream, '<b>lou</b>');
  await sendLike(stream, 'kim');
  for (const race of [1, 2]) {
    await stream.advanceTime(2800);
    for (let i = 0; i < 4; i++) {
      await sendLike(stream, 'mia', 10);
      await sendLike(stream, '<b>lou</b>');
      await sendLike(stream, 'kim');
    }
    await stream.advanceTime(1200);
    for (const copy of stream.copies) {
      expect(await readDisplay(copy)).toMatchObject({
        phase: 'done',
        race,
        wins: '@<b>lou</b> WINS!',
        isInGame: true,
      });
    }
    await stream.advanceTime(2400);
  }
  // The same viewer has won twice with the same likes, but these are two outcomes.
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', '<b>lou</b>'],
    ['tnt', '<b>lou</b>'],
  ]);
  expect(stream.getErrors()).toEqual([]);
});

test('gifts before the start and during the result give a head start, and a win through test gifts fires no action', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_race', {
    ...frameSize,
    copyCount: 1,
    query,
    areMediaFilesMissing: true,
  });
  const [widget] = stream.copies as [WidgetPage];
  await stream.sendGifts([gift({ sender: 'mia', coins: 20 }), gift({ sender: 'lou', test: true })]);
  await stream.advanceTime(2800);
  expect(await readDisplay(widget)).toMatchObject({ phase: 'race', lanes: [{ dist: 20 }, { dist: 1 }] });
  const testGift = gift({ sender: 'lou', test: true, coins: 500 });
  await stream.sendGifts([testGift, testGift, testGift, testGift]);
  await stream.sendGifts([gift({ sender: 'kim', coins: 7 })]);
  await stream.advanceTime(1000);
  expect(await readDisplay(widget)).toMatchObject({
    phase: 'done',
    wins: '@lou WINS!',
    queue: '+1 WAITING · NEXT RACE',
  });
  await stream.advanceTime(2000);
  expect(await readDisplay(widget)).toMatchObject({
    race: 2,
    lanes: [{ who: 'kim', bank: 7 }, { who: 'lou' }],
  });
  expect(stream.firedActions).toEqual([]);

  await stream.advanceTime(2400);
  for (let i = 0; i < 4; i++) await stream.sendGifts([gift({ sender: 'kim', coins: 25 })]);
  await stream.advanceTime(1000);
  expect(await readDisplay(widget)).toMatchObject({ wins: '@kim WINS!', isInGame: true });
  expect(stream.firedActions).toHaveLength(1);
  expect(stream.getErrors()).toEqual([]);
});

test('after a changed setting, a race continues, whether it is about to start, running or over', async () => {
  const openRace = (vol: number) =>
    widgetBrowser.open('gift_race', { ...frameSize, query: { ...query, vol } });
  const pages = [await openRace(40), await openRace(30), await openRace(20), await openRace(10)];
  const [firstPage, secondPage, thirdPage, lastPage] = pages as [
    WidgetPage,
    WidgetPage,
    WidgetPage,
    WidgetPage,
  ];
  for (const sender of ['mia', 'lou', 'kim']) await sendLike(firstPage, sender);
  await firstPage.advanceTime(1000);
  await moveStateToNewPage(firstPage, secondPage);
  await secondPage.advanceTime(1500);
  for (let i = 0; i < 3; i++) await sendLike(secondPage, 'lou');
  await moveStateToNewPage(secondPage, thirdPage, () => sendLike(thirdPage, 'lou'));
  expect(await readDisplay(thirdPage)).toMatchObject({ phase: 'done', race: 1 });
  await thirdPage.advanceTime(1000);
  await moveStateToNewPage(thirdPage, lastPage);
  expect(await readDisplay(lastPage)).toMatchObject({
    phase: 'done',
    wins: '@lou WINS!',
    lanes: [{}, { dist: 100 }],
  });
  await lastPage.advanceTime(2100);
  expect(await readDisplay(lastPage)).toMatchObject({ race: 2, lanes: [{ who: 'kim' }, { who: 'lou' }] });
  expect(await thirdPage.getActionRequests()).toMatchObject([{ actionId: 'tnt', sender: 'lou' }]);
  expect(pages.flatMap(({ errors }) => errors)).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])(
  'in a frame of %i × %i px, the race causes no error, and requests no frames once the racers stand still',
  async (width, height) => {
    const widget = await widgetBrowser.open('gift_race', { width, height, query });
    await sendLike(widget, 'mia');
    await sendLike(widget, 'lou');
    await widget.advanceTime(10_000);
    expect(widget.errors).toEqual([]);
    expect(await widget.countFramesAndAnimations(5000)).toMatchObject({ frames: 0 });
  },
);

test.each(['ru', 'pt'])(
  'the header and the places aren’t cut off in a language with long words: %s',
  async (lang) => {
    const widget = await widgetBrowser.open('gift_race', {
      ...frameSize,
      query: { ...query, lanes: 5, lang },
    });
    for (const sender of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']) await sendLike(widget, sender);
    await widget.advanceTime(10_000);
    const title = widget.page.locator('.title');
    expect(
      await title.evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize)),
    ).toBeGreaterThan(20);
    for (let i = 0; i < 20; i++) await sendLike(widget, 'a', 100);
    await widget.advanceTime(1000);
    const cutOffTexts = await widget.page.evaluate(() =>
      [...document.querySelectorAll('.status .wk-line, .place')].flatMap((element) =>
        element.scrollWidth > element.clientWidth + 1 || element.scrollHeight > element.clientHeight + 1
          ? (element.textContent ?? '')
          : [],
      ),
    );
    expect(cutOffTexts).toEqual([]);
  },
);
