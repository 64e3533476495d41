import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift } from './gifts.ts';
import { handOver } from './handOver.ts';
import { type OnStream, openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('gift_race');
});
afterAll(() => overlays.close());

const frame = { width: 760, height: 440 };
const query = { lanes: 2, wait: 0, gap: 3, likes: 10, wg: 'ollies-stack', ka: 'tnt' };

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const text = (selector: string) =>
      document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim();
    return {
      ...(window as unknown as { __race: () => { phase: string; race: number } }).__race(),
      status: text('.status'),
      queue: text('.queue'),
      wins: text('.finish:not([hidden]) .wins'),
      isInGame: document.querySelector('.wk-ingame.on') !== null,
    };
  });

const like = ({ say }: Pick<OnStream, 'say'>, sender: string, count = 25) =>
  say('onTiktokLike', { sender, count, totalLikeCount: 0 });

test('all surfaces see the same viewer win with likes, race after race, and the game runs each win once', async () => {
  const stream = await openOnStream(overlays, 'gift_race', { ...frame, query });
  await like(stream, 'mia');
  expect(await look(stream.surfaces[0] as WidgetPage)).toMatchObject({ status: '1 MORE RACER TO START!' });
  await like(stream, '<b>lou</b>');
  await like(stream, 'kim');
  for (const number of [1, 2]) {
    await stream.pass(2800);
    for (let i = 0; i < 4; i++) {
      await like(stream, 'mia', 10);
      await like(stream, '<b>lou</b>');
      await like(stream, 'kim');
    }
    await stream.pass(1200);
    for (const surface of stream.surfaces) {
      expect(await look(surface)).toMatchObject({
        phase: 'done',
        race: number,
        wins: '@<b>lou</b> WINS!',
        isInGame: true,
      });
    }
    await stream.pass(2400);
  }
  // The same likes of the same viewer, yet two races
  expect(stream.ran.map(({ actionId, sender }) => [actionId, sender])).toEqual([
    ['tnt', '<b>lou</b>'],
    ['tnt', '<b>lou</b>'],
  ]);
  expect(stream.errors()).toEqual([]);
});

test('without pictures: gifts before the start and during the result are head starts, and a test gift’s win fires nothing', async () => {
  const stream = await openOnStream(overlays, 'gift_race', { ...frame, count: 1, query, isBare: true });
  const [page] = stream.surfaces as [WidgetPage];
  await stream.give([gift({ sender: 'mia', coins: 20 }), gift({ sender: 'lou', test: true })]);
  await stream.pass(2800);
  expect(await look(page)).toMatchObject({ phase: 'race', lanes: [{ dist: 20 }, { dist: 1 }] });
  const test = gift({ sender: 'lou', test: true, coins: 500 });
  await stream.give([test, test, test, test]);
  await stream.give([gift({ sender: 'kim', coins: 7 })]);
  await stream.pass(1000);
  expect(await look(page)).toMatchObject({
    phase: 'done',
    wins: '@lou WINS!',
    queue: '+1 WAITING · NEXT RACE',
  });
  await stream.pass(2000);
  expect(await look(page)).toMatchObject({ race: 2, lanes: [{ who: 'kim', bank: 7 }, { who: 'lou' }] });
  expect(stream.ran).toEqual([]);

  await stream.pass(2400);
  for (let i = 0; i < 4; i++) await stream.give([gift({ sender: 'kim', coins: 25 })]);
  await stream.pass(1000);
  expect(await look(page)).toMatchObject({ wins: '@kim WINS!', isInGame: true });
  expect(stream.ran).toHaveLength(1);
  expect(stream.errors()).toEqual([]);
});

test('a race goes on with another setting: while it counts, runs and has a winner', async () => {
  const open = (vol: number) => overlays.open('gift_race', { ...frame, query: { ...query, vol } });
  const pages = [await open(40), await open(30), await open(20), await open(10)];
  const [first, second, third, last] = pages as [WidgetPage, WidgetPage, WidgetPage, WidgetPage];
  for (const who of ['mia', 'lou', 'kim']) await like(first, who);
  await first.pass(1000);
  await handOver(first, second);
  await second.pass(1500);
  for (let i = 0; i < 3; i++) await like(second, 'lou');
  await handOver(second, third, () => like(third, 'lou'));
  expect(await look(third)).toMatchObject({ phase: 'done', race: 1 });
  await third.pass(1000);
  await handOver(third, last);
  expect(await look(last)).toMatchObject({ phase: 'done', wins: '@lou WINS!', lanes: [{}, { dist: 100 }] });
  await last.pass(2100);
  expect(await look(last)).toMatchObject({ race: 2, lanes: [{ who: 'kim' }, { who: 'lou' }] });
  expect(await third.fires()).toMatchObject([{ actionId: 'tnt', sender: 'lou' }]);
  expect(pages.flatMap(({ errors }) => errors)).toEqual([]);
});

test.each([
  [1, 1],
  [200, 900],
  [1080, 1920],
])('a frame of %i × %i, and no frames once they stand', async (width, height) => {
  const widget = await overlays.open('gift_race', { width, height, query });
  await like(widget, 'mia');
  await like(widget, 'lou');
  await widget.pass(10_000);
  expect(widget.errors).toEqual([]);
  expect(await widget.costOf(5000)).toMatchObject({ frames: 0 });
});

test.each(['ru', 'pt'])('the header and the places are whole in long words: %s', async (lang) => {
  const widget = await overlays.open('gift_race', { ...frame, query: { ...query, lanes: 5, lang } });
  for (const who of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']) await like(widget, who);
  await widget.pass(10_000);
  const title = widget.page.locator('.title');
  expect(
    await title.evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize)),
  ).toBeGreaterThan(20);
  for (let i = 0; i < 20; i++) await like(widget, 'a', 100);
  await widget.pass(1000);
  const cut = await widget.page.evaluate(() =>
    [...document.querySelectorAll('.status .wk-line, .place')].flatMap((element) =>
      element.scrollWidth > element.clientWidth + 1 || element.scrollHeight > element.clientHeight + 1
        ? (element.textContent ?? '')
        : [],
    ),
  );
  expect(cut).toEqual([]);
});
