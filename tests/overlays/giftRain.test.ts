import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_rain');
});
afterAll(() => overlays.close());

const frame = { width: 720, height: 720 };

/** How much of the frame's lower third is covered */
const heap = ({ page }: WidgetPage): Promise<number> =>
  page.evaluate(() => {
    const canvas = document.querySelector('canvas') as HTMLCanvasElement;
    const { width, height } = canvas;
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    const { data } = pen.getImageData(0, (height * 2) / 3, width, height / 3);
    return data.filter((value, i) => i % 4 === 3 && value > 0).length / (data.length / 4);
  });

const named = ({ page }: WidgetPage): Promise<string[]> =>
  page.locator('.pop.on').evaluateAll((pops) => pops.map((pop) => (pop as HTMLElement).innerText));

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
  ['without a picture or a sound', { isBare: true }],
])('gifts heap up, lie still without a frame, and go after a while, %s', async (_, options) => {
  const widget = await overlays.open('gift_rain', {
    ...frame,
    ...options,
    isSeen: true,
    query: { keep: 20 },
  });
  const { say, pass, costOf, errors } = widget;
  for (const event of streak(30, { image: 'art/gifts/rose.png' })) await say('onTiktokGift', event);
  await say('onTiktokGift', gift({ coins: 5000, image: 'art/gifts/lion.png' }));
  await pass(12_000);
  expect(await heap(widget)).toBeGreaterThan(0.2);
  expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
  expect(await heap(widget)).toBeGreaterThan(0.2);
  await pass(10_000);
  expect(await heap(widget)).toBe(0);
  expect((await costOf(60_000)).frames).toBe(0);
  expect(errors).toEqual([]);
});

test('a large gift names its viewer: once a streak, and each test', async () => {
  const widget = await overlays.open('gift_rain', { ...frame, query: { big: 50 } });
  const { say, pass } = widget;
  const isNamed = async (event: Parameters<typeof gift>[0]): Promise<boolean> => {
    await say('onTiktokGift', gift({ coins: 50, rawName: '<b>Corgi</b>', sender: '__proto__', ...event }));
    await pass(100);
    const [shown] = await named(widget);
    if (shown !== undefined) expect(shown).toMatch(/^@__proto__\s+<B>CORGI<\/B>\s+50$/);
    await pass(3500);
    return shown !== undefined;
  };
  const step = { giftType: 1, groupId: 'a' };
  expect(await isNamed({ coins: 49 })).toBe(false);
  expect(await isNamed({ ...step, count: 1 })).toBe(true);
  expect(await isNamed({ ...step, count: 2 })).toBe(false);
  expect(await isNamed({ ...step, count: 2, repeatEnd: true })).toBe(false);
  expect(await isNamed({ ...step, count: 1 })).toBe(true);
  expect(await isNamed({ giftType: 1, test: true })).toBe(true);
  expect(await isNamed({ giftType: 1, test: true })).toBe(true);
});
