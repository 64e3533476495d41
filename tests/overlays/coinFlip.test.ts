import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { FRAMES, readTexts, textsCutOff } from './readTexts.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('coin_flip');
});
afterAll(() => overlays.close());

const query = { wg: 'ollies-stack', a1: 'tnt', a2: 'rain', t1: 'Ten push-ups', t2: 'Free skip', hold: 2000 };
/** Until the plate is up, ms: the scene comes in, the coin is tossed, lies still, and rises */
const PLATE_MS = 380 + 2500 + 60 + 140;
/** From there until the next flip begins */
const NEXT_MS = 2000 + 300 + 320;

const look = async (widget: WidgetPage) => {
  const { page } = widget;
  const turned = await page.locator('.body').getAttribute('style');
  const spin = Number(/rotateX\(([-\d.]+)deg\);?$/.exec(turned ?? '')?.[1]);
  return {
    ...(await readTexts(widget, { who: '.result:not(.out) .who', prize: '.result:not(.out) .plate' })),
    isHere: (await page.locator('.scene.away').count()) === 0,
    side: ['Ten push-ups', 'Free skip'][(spin / 180) % 2],
    waiting: await page.locator('.wk-waiting img').count(),
    isInGame: (await page.locator('.wk-ingame.on').count()) > 0,
  };
};

test('every surface shows the same side, one opened late as well, and the game runs one action a flip', async () => {
  const stream = await openOnStream(overlays, 'coin_flip', { query });
  const seen = new Set<string>();
  for (let flip = 0; flip < 6; flip++) {
    // Its coin rests on another side than the others'.
    if (flip === 3) await stream.openLate();
    await stream.give([gift({ sender: '<b>kayla</b>', msgId: `flip ${flip}` })], 0);
    await stream.pass(PLATE_MS + 500);
    const looks = await Promise.all(stream.surfaces.map(look));
    const [first] = looks;
    for (const each of looks) expect(each).toEqual(first);
    expect(first).toMatchObject({ isHere: true, prize: first?.side, isInGame: true });
    expect(first?.who).toMatch(/^@<b>kayla<\/b> flipped (HEADS|TAILS)$/);
    expect(stream.ran).toHaveLength(flip + 1);
    expect(stream.ran[flip]?.actionId).toBe(first?.prize === 'Free skip' ? 'rain' : 'tnt');
    seen.add(first?.prize ?? '');
    await stream.pass(NEXT_MS + 400);
    expect(await look(stream.surfaces[0] as WidgetPage)).toMatchObject({ isHere: false, isInGame: false });
  }
  expect(seen.size).toBe(2);
  expect(stream.errors()).toEqual([]);
});

test.each([
  ['a streak of three, counted by gift', { per: 'gift' }, streak(3), 3],
  ['a streak of three, counted by combo', {}, streak(3), 1],
  ['without a queue', { queue: 'off' }, [gift(), gift()], 1],
  ['a test gift', {}, [gift({ test: true })], 0],
  ['on Studio’s canvas', { frame: 1 }, [gift()], 0],
])('%s', async (_, given, events, fires) => {
  const widget = await overlays.open('coin_flip', { query: { ...query, ...given } });
  for (const event of events) await widget.say('onTiktokGift', event);
  await widget.pass(PLATE_MS + 10);
  expect((await look(widget)).prize).toMatch(/\w/);
  expect((await look(widget)).waiting).toBe(Math.max(0, fires - 1));
  await widget.pass(6000 * Math.max(1, fires));
  expect(await widget.fires()).toHaveLength(fires);
  expect(await look(widget)).toMatchObject({ isHere: 'frame' in given, waiting: 0 });
  expect((await widget.costOf(5000)).frames).toBe(0);
});

test.each([
  ['draws no frame', {}],
  ['has no picture and no sound', { isBare: true }],
  ['wants less motion', { isStill: true }],
])('a surface that %s still pays out', async (_, options) => {
  const widget = await overlays.open('coin_flip', { query: { ...query, w1: 0 }, ...options });
  if (Object.keys(options).length === 0) {
    await widget.page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
    });
  }
  await widget.say('onTiktokGift', gift());
  await widget.pass(PLATE_MS + 10);
  expect(await look(widget)).toMatchObject({ prize: 'Free skip', isInGame: false });
  expect((await widget.fires()).map(({ actionId }) => actionId)).toEqual(['rain']);
  await widget.pass(5000);
  expect(await look(widget)).toMatchObject({ isHere: false });
  expect(widget.errors).toEqual([]);
});

test.each(FRAMES)('in a frame of %i × %i nothing is cut, in any language', async (width, height) => {
  const texts = '.flipper, .who, .plate, .side, .prize';
  const options = { width, height, query: { t2: 'Подарок для друга', w1: 0 } };
  const cut = await textsCutOff(overlays, 'coin_flip', options, texts, async ({ say, pass }, find) => {
    await say('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_' }));
    for (const ms of [900, 2000]) {
      await pass(ms);
      await find();
    }
  });
  expect(cut).toEqual([]);
});
