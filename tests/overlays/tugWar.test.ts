import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Figure, FIGURES } from '../../src/overlays/widgets/tug_war/figures.ts';
import { gift, streak } from './gifts.ts';
import { handOver } from './handOver.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('tug_war');
});
afterAll(() => overlays.close());

const frame = { width: 760, height: 300 };
const query = { secs: 10, wg: 'ollies-stack', aa: 'tnt', ab: 'rain' };
const blue = (given = {}) => gift({ giftId: 5269, coins: 1, ...given });

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    ...(window as unknown as { __tug: () => object }).__tug(),
    banner: document.querySelector<HTMLElement>('.banner:not([hidden]) .plate')?.textContent,
    isInGame: document.querySelector('.wk-ingame.on') !== null,
  }));

test('all surfaces show one winner, the game runs one action, and late gifts open the next round', async () => {
  const stream = await openOnStream(overlays, 'tug_war', { ...frame, query });
  await stream.give(streak(10), 50);
  await stream.give([blue({ sender: 'mia', nickname: '<b>Mia</b>', coins: 30 })]);
  await stream.pass(10_000);
  for (const surface of stream.surfaces) {
    expect(await look(surface)).toMatchObject({
      state: 'end',
      round: 1,
      a: 10,
      b: 30,
      winner: 1,
      banner: 'BLUE WINS!',
      isInGame: true,
    });
  }
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([['rain', '<b>Mia</b>']]);

  await stream.give([gift({ coins: 7 })]);
  const [first] = stream.surfaces as [WidgetPage];
  expect(await look(first)).toMatchObject({ state: 'end', a: 10, bank: [7, 0] });
  await stream.pass(6000);
  expect(await look(first)).toMatchObject({ state: 'live', a: 7, b: 0, isInGame: false });
  await stream.pass(10_000);
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['rain', '<b>Mia</b>'],
    ['tnt', 'Kayla'],
  ]);
  expect(stream.errors()).toEqual([]);
});

test('a round goes on with another setting, and so does its result', async () => {
  const open = (vol: number) => overlays.open('tug_war', { ...frame, query: { ...query, vol } });
  const [old, next, third] = [await open(40), await open(10), await open(20)];
  for (const given of [gift({ coins: 30 }), blue({ coins: 20 })]) await old.say('onTiktokGift', given);
  await old.pass(9000);
  // A busy computer: by then, its time has passed.
  await next.pass(12_000);
  await handOver(old, next, () => next.say('onTiktokGift', blue({ coins: 15, msgId: 'late' })));
  for (const page of [old, next]) await page.pass(100);
  expect(await look(next)).toMatchObject({ state: 'end', a: 30, b: 35, winner: 1 });
  expect([await old.fires(), await next.fires()]).toMatchObject([[], [{ actionId: 'rain' }]]);

  await next.say('onTiktokGift', gift({ coins: 7, msgId: 'next' }));
  await handOver(next, third);
  expect(await look(third)).toMatchObject({ state: 'end', round: 1, banner: 'BLUE WINS!', bank: [7, 0] });
  await third.pass(6400);
  expect(await look(third)).toMatchObject({ state: 'live', a: 7, b: 0, banner: undefined });
  expect([old, next, third].flatMap(({ errors }) => errors)).toEqual([]);
});

test('a gift after 0:00 goes to the next round, even before the clock has ticked', async () => {
  const widget = await overlays.open('tug_war', { ...frame, query });
  await widget.say('onTiktokGift', gift());
  await widget.page.evaluate(
    (event) => {
      const { heard } = window as unknown as { heard: { onTiktokGift: (event: unknown) => void } };
      setTimeout(() => heard.onTiktokGift(event), 10_000);
    },
    blue({ coins: 5 }),
  );
  await widget.pass(10_010);
  expect(await look(widget)).toMatchObject({ state: 'end', a: 1, b: 0, winner: 0, bank: [0, 5] });
});

test('a draw and a test gift fire nothing; without pictures and sounds the next round does', async () => {
  const stream = await openOnStream(overlays, 'tug_war', { ...frame, count: 1, query, isBare: true });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give([gift(), blue()]);
  await stream.pass(11_000);
  expect(await look(page)).toMatchObject({ winner: -1, banner: 'DRAW!' });
  await stream.pass(6000);
  await stream.give([gift({ test: true })]);
  await stream.pass(11_000);
  expect(await look(page)).toMatchObject({ winner: 0, tainted: true, isInGame: false });
  expect(stream.ran).toEqual([]);
  await stream.pass(6000);
  await stream.give([gift()]);
  await stream.pass(11_000);
  expect(stream.ran).toHaveLength(1);
  expect(await look(page)).toMatchObject({ round: 3, isInGame: true });
  expect(stream.errors()).toEqual([]);
});

test('to a goal: the lead decides, also one that was given during the result', async () => {
  const stream = await openOnStream(overlays, 'tug_war', {
    ...frame,
    count: 1,
    query: { ...query, mode: 'goal', goal: 50, restart: 2000, na: 'GIRLS', gb: 5655 },
  });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give([gift({ coins: 49 })]);
  expect(await look(page)).toMatchObject({ state: 'live', winner: -1 });
  // Both teams have the same gift: it is the first one's.
  await stream.give([gift({ coins: 1 }), gift({ coins: 80 })]);
  expect(await look(page)).toMatchObject({ state: 'end', a: 50, banner: 'GIRLS WIN!', bank: [80, 0] });
  await stream.pass(2100);
  expect(await look(page)).toMatchObject({ state: 'live', a: 80 });
  await stream.pass(1200);
  expect(await look(page)).toMatchObject({ state: 'end', round: 2 });
  expect(stream.ran).toHaveLength(2);
});

test('long names leave the winner’s room, and the strongest pull keeps its team in the picture', async () => {
  const names = { na: 'THE GIRLS FROM NEXT DOOR', nb: 'فريق الأزرق الكبير' };
  const widget = await overlays.open('tug_war', { ...frame, query: { ...query, ...names } });
  const place = (selector: string) =>
    widget.page
      .locator(selector)
      .evaluate((element) => element.getBoundingClientRect().toJSON() as { left: number; right: number });
  await widget.say('onTiktokGift', gift({ coins: 30_000 }));
  for (let step = 0; step < 15; step++) {
    await widget.pass(100);
    expect((await place('.puller.a')).left).toBeGreaterThan(0);
  }
  await widget.pass(9000);
  const places = () => Promise.all(['.a > .plate', '.banner .plate', '.b > .plate'].map(place));
  // The banner takes a moment to unroll, whatever the widget's clock says.
  await expect
    .poll(async () => {
      const [red, banner, blue] = await places();
      return banner!.left > red!.right && banner!.right < blue!.left;
    })
    .toBe(true);
  // Readable as well
  const [, banner] = await places();
  expect(banner!.right - banner!.left).toBeGreaterThan(frame.width / 3);
});

test.each([
  ['ru', 300],
  ['pt', 600],
])('a high score leaves the names whole (%s, %i px high)', async (lang, height) => {
  const { say, pass, page } = await overlays.open('tug_war', { ...frame, height, query: { ...query, lang } });
  for (const event of [gift({ coins: 9876 }), blue({ coins: 5432 })]) await say('onTiktokGift', event);
  await pass(1000);
  const isCut = (names: Element[]) => names.map((name) => name.scrollWidth > name.clientWidth + 1);
  expect(await page.locator('.team .name').evaluateAll(isCut)).toEqual([false, false]);
});

test('a pale team has dark letters, any other white ones', async () => {
  const { page } = await overlays.open('tug_war', { ...frame, query: { ca: '#fff', cb: '#1cb0f6' } });
  const colors = (plates: Element[]) => plates.map((plate) => getComputedStyle(plate).color);
  expect(await page.locator('.team > .plate, .prompt .gift').evaluateAll(colors)).toEqual([
    'rgb(26, 18, 6)',
    'rgb(255, 255, 255)',
    'rgb(26, 18, 6)',
    'rgb(255, 255, 255)',
  ]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('a frame of %i × %i, and no frames once it rests', async (width, height) => {
  const { say, pass, errors, costOf } = await overlays.open('tug_war', { width, height, query });
  await say('onTiktokGift', gift());
  await pass(25_000);
  expect(errors).toEqual([]);
  expect(await costOf(5000)).toMatchObject({ frames: 0 });
});

/** How far a picture reaches in sixteen directions, as shares of its size, and what is drawn at its rope hand. */
const measure = async ([source, fist]: readonly [string, readonly [number, number]]) => {
  const image = new Image();
  image.src = source;
  await image.decode();
  const { width, height } = image;
  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  pen.drawImage(image, 0, 0);
  const { data } = pen.getImageData(0, 0, width, height);
  const reach = Array.from({ length: 16 }, () => -Infinity);
  for (let i = 0; i < width * height; i++) {
    if ((data[4 * i + 3] ?? 0) < 128) continue;
    for (const [n, known] of reach.entries()) {
      const angle = (n * Math.PI) / 8;
      const at = ((i % width) / width) * Math.cos(angle) + (Math.floor(i / width) / height) * Math.sin(angle);
      if (at > known) reach[n] = at;
    }
  }
  const hand = pen.getImageData(Math.round(fist[0] * width), Math.round(fist[1] * height), 1, 1).data;
  return { aspect: width / height, reach, hand: Math.min(...hand) };
};

test.each(Object.entries<Figure>(FIGURES))(
  'the %s figure is drawn as the scene has it',
  async (name, figure) => {
    const { page } = await overlays.open('tug_war', frame);
    const photo = (pose: string) =>
      `data:image/png;base64,${readFileSync(`src/overlays/art/tug/${name}_${pose}.png`, 'base64')}`;
    const { aspect, reach, hand } = await page.evaluate(measure, [photo('pull'), figure.fist] as const);
    const { aspect: winAspect } = await page.evaluate(measure, [photo('win'), figure.fist] as const);
    expect(aspect).toBeCloseTo(figure.aspect, 2);
    expect(winAspect).toBeCloseTo(figure.winAspect, 2);
    // A white glove
    expect(hand).toBeGreaterThan(190);
    for (const [n, far] of reach.entries()) {
      const angle = (n * Math.PI) / 8;
      const known = Math.max(...figure.hull.map(([x, y]) => x * Math.cos(angle) + y * Math.sin(angle)));
      expect(Math.abs(known - far)).toBeLessThan(0.02);
    }
  },
);
