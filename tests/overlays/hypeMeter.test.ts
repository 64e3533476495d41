import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('hype_meter');
});
afterAll(() => overlays.close());

const frame = { width: 640, height: 190 };
const query = { wg: 'ollies-stack', ma: 'tnt' };

interface Snapshot {
  E: number;
  lvl: number;
  phase: string;
  looping: boolean;
}
const hype = ({ page }: WidgetPage) =>
  page.evaluate(() => (window as unknown as { __hype: () => Snapshot }).__hype());

const look = async (widget: WidgetPage): Promise<string> => {
  const { E, phase } = await hype(widget);
  const words = await widget.page.evaluate(() =>
    ['.level', '.slam b:not([hidden]):not(.wk-out)', '.wk-ingame.on'].map((part) =>
      document.querySelector<HTMLElement>(part)?.innerText.replace(/\s+/g, ' ').trim(),
    ),
  );
  return [Math.round(E / 10) * 10, phase, ...words.filter(Boolean)].join(' | ');
};

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
])('three surfaces fill up together, and the game hears of each max once, %s', async (_, options) => {
  const stream = await openOnStream(overlays, 'hype_meter', { ...frame, ...options, count: 3, query });
  const expectLook = async (expected: string) =>
    expect(await Promise.all(stream.surfaces.map(look))).toEqual(Array(3).fill(expected));
  await stream.give(streak(5, { coins: 100 }));
  await stream.say('onTiktokLike', { sender: 'mia', count: 100, totalLikeCount: 0 });
  await stream.pass(400);
  await expectLook('510 | live | LV 3');
  await stream.give([gift({ coins: 900, sender: 'lou', nickname: '' })], 1000);
  await expectLook('1000 | max | MAX | HYPE MAX! | IN GAME');
  await stream.give([gift({ coins: 200 })], 1000);
  await expectLook('800 | live | LV 5');
  // Full again, but too soon.
  await stream.give([gift({ coins: 900 })], 1000);
  await expectLook('990 | live | LV 5');
  expect(stream.ran.map(({ key, sender }) => [key?.split(':').at(-1), sender])).toEqual([
    ['local#max1', 'lou'],
  ]);
  await stream.pass(8000);
  await stream.give([gift({ coins: 900 })], 1000);
  expect(stream.ran).toHaveLength(2);
  expect(stream.errors()).toEqual([]);
});

test('a test fills the meter without the game', async () => {
  const widget = await overlays.open('hype_meter', { ...frame, query });
  await widget.say('onTiktokGift', gift({ coins: 5000, test: true }));
  await widget.pass(500);
  expect(await look(widget)).toBe('1000 | max | MAX | HYPE MAX!');
  expect(await widget.fires()).toEqual([]);
});

test("on Studio's canvas a gift lifts a meter that has rested from where it stood", async () => {
  const widget = await overlays.open('hype_meter', { ...frame, query: { frame: 1 } });
  await widget.pass(60_000);
  const { E } = await hype(widget);
  await widget.say('onTiktokGift', gift({ test: true }));
  await widget.pass(500);
  expect((await hype(widget)).E).toBeGreaterThan(E + 20);
});

test('an empty meter asks for no frame', async () => {
  const widget = await overlays.open('hype_meter', { ...frame, query });
  await widget.say('onTiktokGift', gift({ coins: 20 }));
  await widget.pass(5000);
  expect((await hype(widget)).looping).toBe(false);
  expect((await widget.costOf(300_000)).frames).toBe(0);
});
