import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('case_open');
});
afterAll(() => overlays.close());

const QUICK = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three', spin: 1200, hold: 800 };
/** Entrance, chest, run, and the spring back */
const PLAY_MS = 340 + 1000 + 1200 + 480;

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const marker = document.querySelector('.marker')?.getBoundingClientRect();
    const middle = (marker?.left ?? 0) + (marker?.width ?? 0) / 2;
    const under = [...document.querySelectorAll('.card')].find((card) => {
      const { left, right } = card.getBoundingClientRect();
      return left <= middle && middle <= right;
    });
    return {
      prize: document.querySelector('.banner.up .prize')?.textContent,
      under: under?.textContent,
      strip: document.querySelector<HTMLElement>('.strip')?.style.transform,
    };
  });

test('every surface stops at one point of one card, which names the prize', async () => {
  const stream = await openOnStream(overlays, 'case_open', { query: QUICK, width: 900, height: 300 });
  for (let open = 0; open < 3; open++) {
    await stream.give([gift()]);
    await stream.pass(PLAY_MS + 100);
    const [first, second] = await Promise.all(stream.surfaces.map(look));
    expect(first?.prize).toMatch(/\w/);
    expect(first?.under).toBe(first?.prize);
    expect(second).toEqual(first);
    await stream.pass(1200);
  }
});

test('without a chest the reel runs at once', async () => {
  const page = await overlays.open('case_open', { query: { ...QUICK, chest: 'off' } });
  await page.say('onTiktokGift', gift());
  await page.pass(PLAY_MS - 1000);
  expect(await page.fires()).toHaveLength(1);
});

/** Texts that are cut off, leave the frame or lie on one another. */
const flaws = async (): Promise<string[]> => {
  await document.fonts.ready;
  for (const each of document.getAnimations()) each.finish();
  const parts = [...document.querySelectorAll<HTMLElement>('.title, .stand, .who, .plate, .tier, .prize')];
  const boxes = parts.map((part) => ({ part, box: part.getBoundingClientRect() }));
  const out = boxes.filter(
    ({ part, box }) =>
      (part.scrollWidth > part.clientWidth + 1 && part.matches('.who, .tier, .prize, .title')) ||
      box.left < 0 ||
      box.top < 0 ||
      box.right > innerWidth ||
      box.bottom > innerHeight,
  );
  const rows = boxes.filter(({ part }) => part.matches('.title, .stand, .who, .plate'));
  const met = rows.slice(1).filter(({ box }, i) => (rows[i]?.box.bottom ?? 0) > box.top + 1);
  return [
    ...out.map(({ part }) => `${part.className} is cut off`),
    ...met.map(({ part }) => `${part.className} is hidden`),
  ];
};

test.each(LANGUAGE_CODES)('in %s every text has its place, at every size', async (lang) => {
  const page = await overlays.open('case_open', {
    // The rarest of three
    query: { ...QUICK, lang, w1: 0, w2: 0.001, w3: 0 },
    width: 900,
    height: 300,
    isStill: true,
  });
  await page.say('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
  await page.pass(PLAY_MS);
  for (const [width, height] of [
    [901, 300],
    [200, 900],
    [1080, 1920],
  ] as const) {
    await page.resize(width, height);
    expect({ width, flaws: await page.page.evaluate(flaws) }).toEqual({ width, flaws: [] });
  }
  expect(page.errors).toEqual([]);
  await page.close();
});
