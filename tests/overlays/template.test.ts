import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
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
  expect(results).toEqual([
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
    { rows: ['@lou 12', '@kayla 10', '@mia 4'], isInGame: true },
  ]);
  expect(stream.firedActions.map(({ actionId, sender }) => [actionId, sender])).toEqual([['tnt', 'lou']]);

  // A gift that comes while the winner is shown counts in the next round.
  await stream.sendGifts([gift({ sender: 'mia', test: true })]);
  await stream.advanceTime(6000);
  expect(await readDisplay(stream.copies[0] as WidgetPage)).toEqual({ rows: ['@mia 1'], isInGame: false });
  await stream.advanceTime(10_000);
  expect(stream.firedActions).toHaveLength(1);
  expect(stream.getErrors()).toEqual([]);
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
