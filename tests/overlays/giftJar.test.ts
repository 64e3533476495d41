import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_jar');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 420, height: 580 };
const query = { cap: 6, wg: 'ollies-stack', fa: 'tnt' };

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => [
    document.querySelector('.count')?.textContent,
    document.querySelectorAll('.token').length,
    document.querySelector('.wk-ingame.on') ? 'IN GAME' : '',
  ]);

test('two copies of a jar fill up together, and each full jar runs one action', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'gift_jar', { ...frameSize, query });
  const expectDisplay = async (...expected: unknown[]) =>
    expect(await Promise.all(stream.copies.map(readDisplay))).toEqual([expected, expected]);
  await stream.sendGifts([gift({ sender: 'mia', count: 5 })], 1000);
  await expectDisplay('5 / 6', 5, '');
  // The jar is full after the first of these gifts. The other two don't count.
  await stream.sendGifts([gift({ sender: 'lou', count: 3 })], 600);
  await expectDisplay('6 / 6', 6, 'IN GAME');
  await stream.sendGifts([gift({ count: 4 })], 600);
  expect((await readDisplay(stream.copies[0]!))[0]).toBe('0 / 6');
  await stream.advanceTime(3000);
  await expectDisplay('0 / 6', 0, '');
  await stream.sendGifts([gift({ sender: 'kim', count: 6 })], 1200);
  expect(stream.firedActions.map(({ sender, actionId }) => [sender, actionId])).toEqual([
    ['lou', 'tnt'],
    ['kim', 'tnt'],
  ]);
  expect(stream.getErrors()).toEqual([]);
});

test('test gifts fill the jar without firing its action, and a full jar that never empties uses no processor time', async () => {
  const jar = await widgetBrowser.open('gift_jar', {
    ...frameSize,
    query: { ...query, empty: 'off' },
    areMediaFilesMissing: true,
  });
  await jar.sendEvent('onTiktokGift', gift({ count: 8, test: true }));
  await jar.advanceTime(5000);
  expect(await readDisplay(jar)).toEqual(['8 / 6', 6, '']);
  expect(await jar.getActionRequests()).toEqual([]);
  expect(await jar.countFramesAndAnimations(60_000)).toEqual({ frames: 0, endlessAnimations: 0 });
  expect(jar.errors).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('the jar shows all gifts in a frame of %i × %i px', async (width, height) => {
  const jar = await widgetBrowser.open('gift_jar', { width, height, query: { lang: 'de' } });
  const names = ['<b>lou</b>', '__proto__', '🦄🦄', 'لیلی', 'a_name_that_has_thirty_letters'];
  for (const sender of names) await jar.sendEvent('onTiktokGift', gift({ sender, nickname: '' }));
  await jar.advanceTime(3000);
  expect(await readDisplay(jar)).toEqual(['5 / 60', 5, '']);
  expect((await jar.countFramesAndAnimations(1000)).frames).toBe(0);
  expect(jar.errors).toEqual([]);
});
