import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_fireworks');
});
afterAll(() => widgetBrowser.close());

const readLabels = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLElement>('.label'), (label) => ({
      text: label.textContent,
      // The label must fit into the frame even while its entrance animation makes it up to 16 % wider. So it
      // needs 0.58 of its width on each side of its center, not 0.5.
      isInside:
        label.offsetLeft - 0.58 * label.offsetWidth >= 0 &&
        label.offsetLeft + 0.58 * label.offsetWidth <= window.innerWidth,
    })),
  );

test.each([
  ['in a frame of the usual size', { width: 720, height: 720 }],
  ['in a narrow frame', { width: 200, height: 900 }],
  ['with reduced motion', { width: 720, height: 720, hasReducedMotion: true }],
  ['without pictures and sounds', { width: 720, height: 720, areMediaFilesMissing: true }],
])(
  'a burst shows its viewer’s name, and afterwards the widget uses no processor time, %s',
  async (_, options) => {
    const widget = await widgetBrowser.open('gift_fireworks', { ...options, query: { lang: 'de' } });
    const { sendEvent, advanceTime, countFramesAndAnimations, errors } = widget;
    const sender = '<img/src=x>🦁محمد__proto__wwwwww';
    await sendEvent('onTiktokGift', gift({ sender, count: 3, coins: 100, rawName: 'Löwe' }));
    await sendEvent('onTiktokGift', gift({ sender: 'cheap', coins: 1 }));
    await sendEvent('onTiktokGift', gift({ sender: 'free', coins: 0 }));
    await advanceTime(1850);
    expect(await readLabels(widget)).toEqual([
      { text: expect.stringContaining(`@${sender}`), isInside: true },
    ]);
    expect((await readLabels(widget))[0]?.text).toMatch(/Löwe.* ×3/);
    await advanceTime(8000);
    expect(await readLabels(widget)).toEqual([]);
    expect(await countFramesAndAnimations(60_000)).toEqual({ frames: 0, endlessAnimations: 0 });
    expect(errors).toEqual([]);
  },
);

test('sample rockets fly only while the capture window is visible', async () => {
  const { sendEvent, advanceTime, countFramesAndAnimations } = await widgetBrowser.open('gift_fireworks');
  await sendEvent('onFraming', { on: true });
  expect((await countFramesAndAnimations(5000)).frames).toBeGreaterThan(50);
  await sendEvent('onFraming', { on: false });
  await advanceTime(6000);
  expect((await countFramesAndAnimations(30_000)).frames).toBe(0);
});
