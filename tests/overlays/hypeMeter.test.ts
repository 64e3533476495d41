import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('hype_meter');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 640, height: 190 };
const query = { wg: 'ollies-stack', ma: 'tnt' };

interface MeterState {
  E: number;
  lvl: number;
  phase: string;
  looping: boolean;
}
const readState = ({ page }: WidgetPage) =>
  page.evaluate(() => (window as unknown as { __hype: () => MeterState }).__hype());

const readDisplay = async (widget: WidgetPage): Promise<string> => {
  const { E, phase } = await readState(widget);
  const texts = await widget.page.evaluate(() =>
    ['.level', '.slam b:not([hidden]):not(.wk-out)', '.wk-ingame.on'].map((selector) =>
      document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim(),
    ),
  );
  return [Math.round(E / 10) * 10, phase, ...texts.filter(Boolean)].join(' | ');
};

test.each([
  ['with animations', {}],
  ['with reduced motion', { hasReducedMotion: true }],
])('three copies fill up together, and a full meter runs one action, %s', async (_, options) => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'hype_meter', {
    ...frameSize,
    ...options,
    copyCount: 3,
    query,
  });
  const expectDisplay = async (expected: string) =>
    expect(await Promise.all(stream.copies.map(readDisplay))).toEqual(Array(3).fill(expected));
  await stream.sendGifts(streak(5, { coins: 100 }));
  await stream.sendEvent('onTiktokLike', { sender: 'mia', count: 100, totalLikeCount: 0 });
  await stream.advanceTime(400);
  await expectDisplay('510 | live | LV 3');
  await stream.sendGifts([gift({ coins: 900, sender: 'lou', nickname: '' })], 1000);
  await expectDisplay('1000 | max | MAX | HYPE MAX! | IN GAME');
  await stream.sendGifts([gift({ coins: 200 })], 1000);
  await expectDisplay('800 | live | LV 5');
  // The meter is full again, but too soon for another action.
  await stream.sendGifts([gift({ coins: 900 })], 1000);
  await expectDisplay('990 | live | LV 5');
  expect(stream.firedActions.map(({ key, sender }) => [key?.split(':').at(-1), sender])).toEqual([
    ['local#max1', 'lou'],
  ]);
  await stream.advanceTime(8000);
  await stream.sendGifts([gift({ coins: 900 })], 1000);
  expect(stream.firedActions).toHaveLength(2);
  expect(stream.getErrors()).toEqual([]);
});

test('test gifts fill the meter without firing its action', async () => {
  const widget = await widgetBrowser.open('hype_meter', { ...frameSize, query });
  await widget.sendEvent('onTiktokGift', gift({ coins: 5000, test: true }));
  await widget.advanceTime(500);
  expect(await readDisplay(widget)).toBe('1000 | max | MAX | HYPE MAX!');
  expect(await widget.getActionRequests()).toEqual([]);
});

test('on Studio’s canvas, a gift raises a meter that has come to rest from its last value', async () => {
  const widget = await widgetBrowser.open('hype_meter', { ...frameSize, query: { frame: 1 } });
  await widget.advanceTime(60_000);
  const { E } = await readState(widget);
  await widget.sendEvent('onTiktokGift', gift({ test: true }));
  await widget.advanceTime(500);
  expect((await readState(widget)).E).toBeGreaterThan(E + 20);
});

test('an empty meter requests no frames', async () => {
  const widget = await widgetBrowser.open('hype_meter', { ...frameSize, query });
  await widget.sendEvent('onTiktokGift', gift({ coins: 20 }));
  await widget.advanceTime(5000);
  expect((await readState(widget)).looping).toBe(false);
  expect((await widget.countFramesAndAnimations(300_000)).frames).toBe(0);
});
