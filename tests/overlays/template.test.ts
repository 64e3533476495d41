/*
 * Runs whole rounds of the `_template` widget: gifts add coins to their senders, the sender with
 * the most coins wins when the time is up, and the win requests an action in the game. The tests
 * check that this happens once per round, even if several copies of the widget are open or its
 * state moves to a new page in the middle of a round. `readDisplay` reads the ranking, the clock
 * and the game chip, and the gifts have to arrive before the time that ends their round.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { confirmFireRequests } from './confirmFireRequests.ts';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('_template');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 420, height: 300 };

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    rows: [...document.querySelectorAll<HTMLElement>('.row')].map((row) =>
      row.innerText.replace(/\s+/g, ' ').trim(),
    ),
    clock: document.querySelector<HTMLElement>('.wk-clock')?.innerText,
    isInGame: document.querySelector('.wk-ingame')?.classList.contains('on'),
  }));

test('two copies show the same winner, and the game runs one action', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, '_template', {
    ...frameSize,
    query: { secs: 10, wg: 'ollies-stack', act: 'tnt' },
  });
  await stream.sendGifts(streak(10));
  await stream.sendGifts([gift({ sender: 'mia', coins: 4 }), gift({ sender: 'lou', coins: 12 })]);
  await stream.advanceTime(10_000);
  const results = await Promise.all(stream.copies.map(readDisplay));
  expect(results).toMatchObject([
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
  ]);
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([['tnt', 'lou']]);

  // A gift that comes while the winner is shown counts in the next round.
  await stream.sendGifts([gift({ sender: 'mia', test: true })]);
  await stream.advanceTime(6000);
  expect(await readDisplay(stream.copies[0] as WidgetPage)).toMatchObject({
    rows: ['@mia 1'],
    isInGame: false,
  });
  // The round with the test gift ends here as well. Its winner must not reach the game, so there
  // is still just the one action from the first round.
  await stream.advanceTime(10_000);
  expect(stream.firedActions).toHaveLength(1);
  expect(stream.getErrors()).toEqual([]);
});

test('after a changed setting, a round keeps its coins, its time and its winner', async () => {
  const openWithTitle = (title: string) =>
    widgetBrowser.open('_template', {
      ...frameSize,
      query: { title, secs: 20, wg: 'ollies-stack', act: 'tnt' },
    });
  const [oldPage, nextPage, lastPage] = [
    await openWithTitle('Old'),
    await openWithTitle('New'),
    await openWithTitle('Newest'),
  ];
  const sendGift = ({ sendEvent }: WidgetPage, sender: string, coins: number) =>
    sendEvent('onTiktokGift', gift({ sender, coins }));

  await sendGift(oldPage, 'mia', 10);
  await sendGift(oldPage, 'lou', 7);
  await oldPage.advanceTime(12_000);
  // The old page has used 12 of the 20 seconds. Lou's gift arrives during the move and must not
  // get lost: without its 5 coins, Mia would win by 10 to 7.
  await moveStateToNewPage(oldPage, nextPage, () => sendGift(nextPage, 'lou', 5));
  // Lou's number counts up from 7 to 12, and "+5" appears beside it for a moment.
  await nextPage.advanceTime(2500);
  // 12 s on the old page and 2.5 s on this one leave 5.5 s, which the clock rounds up to 0:06.
  expect(await readDisplay(nextPage)).toMatchObject({ rows: ['@lou 12', '@mia 10'], clock: '0:06' });
  // Both pages now go past the end of the round, as 12 + 8.1 and 2.5 + 5.6 seconds exceed what was
  // left. The old page has handed over its state, so it must stay silent, or the action would run
  // twice.
  await oldPage.advanceTime(8100);
  await nextPage.advanceTime(5600);
  expect([await oldPage.getActionRequests(), await nextPage.getActionRequests()]).toMatchObject([
    [],
    [{ actionId: 'tnt', sender: 'lou' }],
  ]);

  // The setting changes again while the winner is shown.
  await confirmFireRequests(nextPage);
  // Kim's gift belongs to the next round. It has to survive the move without showing up in the
  // finished ranking.
  await sendGift(nextPage, 'kim', 3);
  await moveStateToNewPage(nextPage, lastPage);
  expect(await readDisplay(lastPage)).toMatchObject({ rows: ['@lou 12', '@mia 10'], clock: '0:00' });
  await lastPage.advanceTime(8000);
  expect(await readDisplay(lastPage)).toMatchObject({ rows: ['@kim 3'], clock: '0:18' });
  // The winner's action was already confirmed on the previous page, so the last page must not
  // request it again.
  expect(await lastPage.getActionRequests()).toEqual([]);
  expect([oldPage, nextPage, lastPage].flatMap(({ errors }) => errors)).toEqual([]);
});

test('the widget requests no frames while nothing happens', async () => {
  const { sendEvent, advanceTime, countFramesAndAnimations } = await widgetBrowser.open(
    '_template',
    frameSize,
  );
  await sendEvent('onTiktokGift', gift());
  await advanceTime(5000);
  expect(await countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
});
