import { afterAll, beforeAll, expect, test } from 'vitest';
import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import { gift } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('wheel');
});
afterAll(() => widgetBrowser.close());

const ENTER_MS = 400;
const SPIN_MS = 6500 + 700;
const HOLD_MS = 3200;

/** Each prize has an action, so that every result sends a request to the launcher. */
const ACTION_SETTINGS = { wg: 'ollies-stack', n: 3, a1: 'one', a2: 'two', a3: 'three' };
const QUICK_SETTINGS = { ...ACTION_SETTINGS, spin: 1500, hold: 800 };

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const find = (selector: string) => document.querySelector<HTMLElement>(selector);
    return {
      isHere: !find('.wheel')?.classList.contains('away'),
      prize: find('.banner.up .prize')?.textContent,
      who: find('.banner.up .who')?.textContent,
      rotation: find('.disc')?.style.transform,
      isInGame: find('.wk-ingame')?.classList.contains('on'),
    };
  });

test('two copies of a wheel show the same prize and request it with the same key, even without pictures and sounds', async () => {
  const event = gift({ msgId: '7301', sender: '<b>kayla</b>' });
  const results = [];
  for (const loadFrom of ['disk', 'web'] as const) {
    const copy = await widgetBrowser.open('wheel', {
      loadFrom,
      areMediaFilesMissing: loadFrom === 'web',
      query: ACTION_SETTINGS,
    });
    if (loadFrom === 'web') {
      // Show this copy's wheel for a while, as when the capture window is visible. The wheel turns meanwhile,
      // so its spin starts from another angle. The result must be the same.
      await copy.sendEvent('onFraming', { on: true });
      await copy.advanceTime(1234);
      await copy.sendEvent('onFraming', { on: false });
    }
    await copy.sendEvent('onTiktokGift', event);
    await copy.advanceTime(ENTER_MS + SPIN_MS - 50);
    expect(await copy.getActionRequests()).toEqual([]);
    await copy.advanceTime(50);
    const requests = await copy.getActionRequests();
    expect(requests).toHaveLength(1);
    expect(requests[0]).toMatchObject({ gameId: 'ollies-stack', src: 'wheel', sender: '<b>kayla</b>' });
    expect(requests[0]?.key).toMatch(/^wheel:\w+:7301#0$/);

    const display = await readDisplay(copy);
    expect(display).toMatchObject({ isHere: true, who: '@<b>kayla</b> spun', isInGame: false });
    await copy.sendEvent('onWidgetFired', { key: requests[0]?.key ?? '', ok: true, reason: '' });
    expect(await readDisplay(copy)).toMatchObject({ isInGame: true });
    await copy.advanceTime(HOLD_MS);
    expect(await readDisplay(copy)).toMatchObject({ isHere: false, isInGame: false });
    expect(copy.errors).toEqual([]);
    results.push({ requests, display });
  }
  expect(results[0]).toEqual(results[1]);
});

/**
 * Runs in the page. Returns the names of texts that are cut off, leave the frame or overlap, and of labels
 * that touch the hub or the rim.
 */
const findLayoutFaults = async (): Promise<string[]> => {
  // Wait for the fonts before measuring: the prize may need a font that is still loading.
  await document.fonts.ready;
  for (const animation of document.getAnimations()) animation.finish();
  const findAll = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
  const faults = findAll('.marquee, .pointer, .stand, .plate, .who, .wk-ingame')
    .filter((element) => {
      const box = element.getBoundingClientRect();
      const isCut = element.scrollWidth > element.clientWidth + 1 && element.matches('.who');
      return isCut || box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
    })
    .map((element) => `${element.className} is cut off`);

  const context = document.createElement('canvas').getContext('2d');
  /** Returns the bounds of an element's letters. The element itself is higher than its letters. */
  const measureLetters = (element: HTMLElement) => {
    const range = document.createRange();
    range.selectNodeContents(element);
    const { left, right, top } = range.getBoundingClientRect();
    if (!context) throw new Error('no canvas');
    // The letters are measured at 200 px. In a small size, the browser would round all edges to whole pixels.
    const { font, fontSize } = getComputedStyle(element);
    const scale = parseFloat(fontSize) / 200;
    context.font = font.replace(fontSize, '200px');
    const letters = context.measureText(element.textContent ?? '');
    const baseline = top + letters.fontBoundingBoxAscent * scale;
    const ascent = letters.actualBoundingBoxAscent * scale;
    const descent = letters.actualBoundingBoxDescent * scale;
    return { name: element.className, left, right, top: baseline - ascent, bottom: baseline + descent };
  };
  const chips = findAll('.wk-ingame.on').map((chip) => {
    const { left, right, top, bottom } = chip.getBoundingClientRect();
    return { name: 'the chip', left, right, top, bottom };
  });
  if (chips.length === 0) faults.push('no chip');
  const texts = [
    ...findAll('.title, .who, .prize')
      .filter((text) => text.textContent)
      .map(measureLetters),
    ...chips,
  ];
  for (const [i, firstText] of texts.entries()) {
    for (const secondText of texts.slice(i + 1)) {
      if (
        firstText.left < secondText.right &&
        secondText.left < firstText.right &&
        firstText.top < secondText.bottom &&
        secondText.top < firstText.bottom
      )
        faults.push(`${secondText.name} lies on ${firstText.name}`);
    }
  }

  const hub = (56 * (findAll('.hub')[0]?.offsetWidth ?? 0)) / (findAll('.stand')[0]?.offsetWidth ?? 1);
  for (const label of document.querySelectorAll<SVGTextElement>('.labels text')) {
    const { x, width } = label.getBBox();
    const edges = [Math.abs(x), Math.abs(x + width)];
    if (Math.min(...edges) < hub + 2 || Math.max(...edges) > 45)
      faults.push(`${label.textContent} has no air`);
  }
  return faults;
};

test.each(LANGUAGE_CODES)(
  'in %s, all texts fit into the wheel and don’t overlap, in frames of all sizes',
  async (lang) => {
    const longTextsByLanguage: Partial<Record<string, string>> = {
      de: 'Geschwindigkeitsbegrenzung',
      ja: 'リクエスト曲を一曲歌います',
    };
    const longText = longTextsByLanguage[lang] ?? 'Подарок для подписчика';
    const shortPrizeOnly = { w1: 0, w2: 0 };
    const sender = 'a_handle_of_24_character';
    const checks = [
      { sender, query: shortPrizeOnly },
      { sender, query: { title: 'Das große Glücksrad der Woche', t1: longText, t2: longText, t3: longText } },
      { sender: 'mia', query: shortPrizeOnly },
    ].map(async ({ sender, query }) => {
      const wheel = await widgetBrowser.open('wheel', {
        query: { ...QUICK_SETTINGS, lang, ...query },
        width: 620,
        height: 720,
        hasReducedMotion: true,
      });
      await wheel.sendEvent('onTiktokGift', gift({ sender }));
      await wheel.advanceTime(ENTER_MS + 2200);
      const [request] = await wheel.getActionRequests();
      await wheel.sendEvent('onWidgetFired', { key: request?.key ?? '', ok: true, reason: '' });
      expect(await wheel.page.evaluate(findLayoutFaults)).toEqual([]);
      for (const [width, height] of [
        [200, 900],
        [320, 320],
        [1080, 1920],
      ] as const) {
        await wheel.resize(width, height);
        expect({ width, faults: await wheel.page.evaluate(findLayoutFaults) }).toEqual({ width, faults: [] });
      }
      expect(wheel.errors).toEqual([]);
      await wheel.close();
    });
    await Promise.all(checks);
  },
);

test('a prize with a whole page of text is shortened, and doesn’t block the page', async () => {
  const wheel = await widgetBrowser.open('wheel', { query: { t1: 'Song '.repeat(2000) } });
  const label = await wheel.page.locator('.labels text').first().textContent({ timeout: 5000 });
  expect(label).toMatch(/^Song.{0,60}…$/);
}, 20_000);

test.each(['BOŞ', 'ÉTOILE', 'GRÀCIES Ç'])(
  'the letters of the prize "%s" don’t touch the plate’s border',
  async (prize) => {
    const { page, sendEvent, advanceTime } = await widgetBrowser.open('wheel', {
      query: { ...QUICK_SETTINGS, t1: prize, t2: prize, t3: prize },
      hasReducedMotion: true,
    });
    await sendEvent('onTiktokGift', gift());
    await advanceTime(ENTER_MS + 1500 + 700 + 100);
    const [spaceAbove, spaceBelow] = await page.evaluate(() => {
      const plate = document.querySelector('.plate')!;
      const text = plate.querySelector<HTMLElement>('.prize')!;
      const { fontWeight, fontSize, fontFamily } = getComputedStyle(text);
      const pen = document.createElement('canvas').getContext('2d')!;
      pen.font = `${fontWeight} ${fontSize} ${fontFamily}`;
      const letters = pen.measureText(text.innerText);
      // The lower edge of an empty box is on the baseline of the text.
      const box = document.createElement('span');
      box.style.display = 'inline-block';
      text.append(box);
      const baseline = box.getBoundingClientRect().bottom;
      const border = Number.parseFloat(getComputedStyle(plate).borderTopWidth);
      const { top, bottom } = plate.getBoundingClientRect();
      return [
        baseline - letters.actualBoundingBoxAscent - (top + border),
        bottom - border - (baseline + letters.actualBoundingBoxDescent),
      ];
    });
    expect(spaceAbove).toBeGreaterThan(1);
    expect(spaceBelow).toBeGreaterThan(1);
  },
);
