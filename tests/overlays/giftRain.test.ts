import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('gift_rain');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 720, height: 720 };

/** Returns how much of the frame's lower third is covered with gifts, from 0 to 1. */
const measurePile = ({ page }: WidgetPage): Promise<number> =>
  page.evaluate(() => {
    const canvas = document.querySelector('canvas') as HTMLCanvasElement;
    const { width, height } = canvas;
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    const { data } = context.getImageData(0, (height * 2) / 3, width, height / 3);
    return data.filter((value, i) => i % 4 === 3 && value > 0).length / (data.length / 4);
  });

const readNames = ({ page }: WidgetPage): Promise<string[]> =>
  page.locator('.pop.on').evaluateAll((pops) => pops.map((pop) => (pop as HTMLElement).innerText));

test.each([
  ['with animations', {}],
  ['with reduced motion', { hasReducedMotion: true }],
  ['without pictures and sounds', { areMediaFilesMissing: true }],
])(
  'gifts pile up, come to rest without using processor time, and disappear after a while, %s',
  async (_, options) => {
    const widget = await widgetBrowser.open('gift_rain', {
      ...frameSize,
      ...options,
      needsPictureAndSound: true,
      query: { keep: 20 },
    });
    const { sendEvent, advanceTime, countFramesAndAnimations, errors } = widget;
    for (const event of streak(30, { image: 'art/gifts/rose.png' })) await sendEvent('onTiktokGift', event);
    await sendEvent('onTiktokGift', gift({ coins: 5000, image: 'art/gifts/lion.png' }));
    await advanceTime(12_000);
    expect(await measurePile(widget)).toBeGreaterThan(0.2);
    expect(await countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
    expect(await measurePile(widget)).toBeGreaterThan(0.2);
    await advanceTime(10_000);
    expect(await measurePile(widget)).toBe(0);
    expect((await countFramesAndAnimations(60_000)).frames).toBe(0);
    expect(errors).toEqual([]);
  },
);

test('a large gift shows its viewer’s name once for a streak, and for each test gift', async () => {
  const widget = await widgetBrowser.open('gift_rain', { ...frameSize, query: { big: 50 } });
  const { sendEvent, advanceTime } = widget;
  const showsName = async (fields: Parameters<typeof gift>[0]): Promise<boolean> => {
    await sendEvent(
      'onTiktokGift',
      gift({ coins: 50, rawName: '<b>Corgi</b>', sender: '__proto__', ...fields }),
    );
    await advanceTime(100);
    const [name] = await readNames(widget);
    if (name !== undefined) expect(name).toMatch(/^@__proto__\s+<B>CORGI<\/B>\s+50$/);
    await advanceTime(3500);
    return name !== undefined;
  };
  const step = { giftType: 1, groupId: 'a' };
  expect(await showsName({ coins: 49 })).toBe(false);
  expect(await showsName({ ...step, count: 1 })).toBe(true);
  expect(await showsName({ ...step, count: 2 })).toBe(false);
  expect(await showsName({ ...step, count: 2, repeatEnd: true })).toBe(false);
  expect(await showsName({ ...step, count: 1 })).toBe(true);
  expect(await showsName({ giftType: 1, test: true })).toBe(true);
  expect(await showsName({ giftType: 1, test: true })).toBe(true);
});
