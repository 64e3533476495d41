import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_fireworks');
});
afterAll(() => overlays.close());

const labels = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLElement>('.label'), (label) => ({
      text: label.textContent,
      // Its entrance swells it
      isInside:
        label.offsetLeft - 0.58 * label.offsetWidth >= 0 &&
        label.offsetLeft + 0.58 * label.offsetWidth <= window.innerWidth,
    })),
  );

test.each([
  ['in a usual frame', { width: 720, height: 720 }],
  ['in a strip', { width: 200, height: 900 }],
  ['with less motion', { width: 720, height: 720, isStill: true }],
  ['without a picture or a sound', { width: 720, height: 720, isBare: true }],
])('a burst names its viewer, then all is quiet, %s', async (_, options) => {
  const widget = await overlays.open('gift_fireworks', { ...options, query: { lang: 'de' } });
  const { say, pass, costOf, errors } = widget;
  const who = '<img/src=x>🦁محمد__proto__wwwwww';
  await say('onTiktokGift', gift({ sender: who, count: 3, coins: 100, rawName: 'Löwe' }));
  await say('onTiktokGift', gift({ sender: 'cheap', coins: 1 }));
  await say('onTiktokGift', gift({ sender: 'free', coins: 0 }));
  await pass(1850);
  expect(await labels(widget)).toEqual([{ text: expect.stringContaining(`@${who}`), isInside: true }]);
  expect((await labels(widget))[0]?.text).toMatch(/Löwe.* ×3/);
  await pass(8000);
  expect(await labels(widget)).toEqual([]);
  expect(await costOf(60_000)).toEqual({ frames: 0, loops: 0 });
  expect(errors).toEqual([]);
});

test('rockets show where it is only while the streamer frames it', async () => {
  const { say, pass, costOf } = await overlays.open('gift_fireworks');
  await say('onFraming', { on: true });
  expect((await costOf(5000)).frames).toBeGreaterThan(50);
  await say('onFraming', { on: false });
  await pass(6000);
  expect((await costOf(30_000)).frames).toBe(0);
});
