import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('wheel');
});
afterAll(() => overlays.close());

const ENTER_MS = 400;
const SPIN_MS = 6500 + 700;
const HOLD_MS = 3200;

/** Whatever wins, the game hears of it. */
const ACTIONS = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three' };
const QUICK = { ...ACTIONS, spin: 1500, hold: 800 };

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const query = (selector: string) => document.querySelector<HTMLElement>(selector);
    return {
      isHere: !query('.wheel')?.classList.contains('away'),
      prize: query('.banner.up .prize')?.textContent,
      who: query('.banner.up .who')?.textContent,
      rotation: query('.disc')?.style.transform,
      isInGame: query('.wk-ingame')?.classList.contains('on'),
    };
  });

test('copies of a wheel show one prize under one key, without a single picture or sound', async () => {
  const event = gift({ msgId: '7301', sender: '<b>kayla</b>' });
  const seen = [];
  for (const from of ['disk', 'web'] as const) {
    const copy = await overlays.open('wheel', {
      from,
      isBare: from === 'web',
      query: ACTIONS,
    });
    if (from === 'web') {
      // Framed for a while, this copy has turned on since the other one stopped.
      await copy.say('onFraming', { on: true });
      await copy.pass(1234);
      await copy.say('onFraming', { on: false });
    }
    await copy.say('onTiktokGift', event);
    await copy.pass(ENTER_MS + SPIN_MS - 50);
    expect(await copy.fires()).toEqual([]);
    await copy.pass(50);
    const fires = await copy.fires();
    expect(fires).toHaveLength(1);
    expect(fires[0]).toMatchObject({ gameId: 'ollies-stack', src: 'wheel', sender: '<b>kayla</b>' });
    expect(fires[0]?.key).toMatch(/^wheel:\w+:7301#0$/);

    const won = await look(copy);
    expect(won).toMatchObject({ isHere: true, who: '@<b>kayla</b> spun', isInGame: false });
    await copy.say('onWidgetFired', { key: fires[0]?.key ?? '', ok: true, reason: '' });
    expect(await look(copy)).toMatchObject({ isInGame: true });
    await copy.pass(HOLD_MS);
    expect(await look(copy)).toMatchObject({ isHere: false, isInGame: false });
    expect(copy.errors).toEqual([]);
    seen.push({ fires, won });
  }
  expect(seen[0]).toEqual(seen[1]);
});

/** Texts that are cut off, leave the frame or lie on one another; and labels that reach the hub or the rim. */
const flaws = async (): Promise<string[]> => {
  // A prize may need letters that the page had no use for before.
  await document.fonts.ready;
  for (const each of document.getAnimations()) each.finish();
  const query = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
  const found = query('.marquee, .pointer, .stand, .plate, .who, .wk-ingame')
    .filter((part) => {
      const box = part.getBoundingClientRect();
      const isCut = part.scrollWidth > part.clientWidth + 1 && part.matches('.who');
      return isCut || box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
    })
    .map((part) => `${part.className} is cut off`);

  /** Where its letters are painted: a line is higher than they are. */
  const pen = document.createElement('canvas').getContext('2d');
  const ink = (element: HTMLElement) => {
    const range = document.createRange();
    range.selectNodeContents(element);
    const { left, right, top } = range.getBoundingClientRect();
    if (!pen) throw new Error('no canvas');
    // Measured large: at the size of a narrow frame every edge is rounded to a whole pixel.
    const { font, fontSize } = getComputedStyle(element);
    const scale = parseFloat(fontSize) / 200;
    pen.font = font.replace(fontSize, '200px');
    const letters = pen.measureText(element.textContent ?? '');
    const base = top + letters.fontBoundingBoxAscent * scale;
    const above = letters.actualBoundingBoxAscent * scale;
    const below = letters.actualBoundingBoxDescent * scale;
    return { name: element.className, left, right, top: base - above, bottom: base + below };
  };
  const chips = query('.wk-ingame.on').map((chip) => {
    const { left, right, top, bottom } = chip.getBoundingClientRect();
    return { name: 'the chip', left, right, top, bottom };
  });
  if (chips.length === 0) found.push('no chip');
  const texts = [
    ...query('.title, .who, .prize')
      .filter((text) => text.textContent)
      .map(ink),
    ...chips,
  ];
  for (const [i, a] of texts.entries()) {
    for (const b of texts.slice(i + 1)) {
      if (a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom)
        found.push(`${b.name} lies on ${a.name}`);
    }
  }

  const hub = (56 * (query('.hub')[0]?.offsetWidth ?? 0)) / (query('.stand')[0]?.offsetWidth ?? 1);
  for (const label of document.querySelectorAll<SVGTextElement>('.labels text')) {
    const { x, width } = label.getBBox();
    const ends = [Math.abs(x), Math.abs(x + width)];
    if (Math.min(...ends) < hub + 2 || Math.max(...ends) > 45) found.push(`${label.textContent} has no air`);
  }
  return found;
};

test.each(LANGUAGE_CODES)('in %s every text has its place, at every size', async (lang) => {
  const longs: Partial<Record<string, string>> = {
    de: 'Geschwindigkeitsbegrenzung',
    ja: 'リクエスト曲を一曲歌います',
  };
  const long = longs[lang] ?? 'Подарок для подписчика';
  const short = { w1: 0, w2: 0 };
  const sender = 'a_handle_of_24_character';
  const scenes = [
    { sender, query: short },
    { sender, query: { title: 'Das große Glücksrad der Woche', t1: long, t2: long, t3: long } },
    { sender: 'mia', query: short },
  ].map(async ({ sender, query }) => {
    const wheel = await overlays.open('wheel', {
      query: { ...QUICK, lang, ...query },
      width: 620,
      height: 720,
      isStill: true,
    });
    await wheel.say('onTiktokGift', gift({ sender }));
    await wheel.pass(ENTER_MS + 2200);
    const [fire] = await wheel.fires();
    await wheel.say('onWidgetFired', { key: fire?.key ?? '', ok: true, reason: '' });
    expect(await wheel.page.evaluate(flaws)).toEqual([]);
    for (const [width, height] of [
      [200, 900],
      [320, 320],
      [1080, 1920],
    ] as const) {
      await wheel.resize(width, height);
      expect({ width, flaws: await wheel.page.evaluate(flaws) }).toEqual({ width, flaws: [] });
    }
    expect(wheel.errors).toEqual([]);
    await wheel.close();
  });
  await Promise.all(scenes);
});

test('a whole page of text, pasted as a prize, holds up neither Studio nor the stream', async () => {
  const wheel = await overlays.open('wheel', { query: { t1: 'Song '.repeat(2000) } });
  const label = await wheel.page.locator('.labels text').first().textContent({ timeout: 5000 });
  expect(label).toMatch(/^Song.{0,60}…$/);
}, 20_000);
