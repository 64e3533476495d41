import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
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

test.each([
  ['a streak of three, counted by gift', { per: 'gift' }, streak(3), 3],
  ['a streak of three, counted by combo', {}, streak(3), 1],
  ['ten gifts at once, of which eight can wait', { per: 'gift' }, [gift({ count: 10 })], 9],
  ['two gifts without a queue', { queue: 'off' }, [gift(), gift()], 1],
  ['a test gift', {}, [gift({ test: true })], 0],
  ['a gift on Studio’s canvas', { frame: 1 }, [gift()], 0],
])('%s', async (_, query, events, fires) => {
  const wheel = await overlays.open('wheel', { query: { ...QUICK, ...query } });
  for (const event of events) await wheel.say('onTiktokGift', event);
  await wheel.pass(ENTER_MS + 2200);
  expect((await look(wheel)).prize).toMatch(/\w/);
  await wheel.pass(3000 * Math.max(1, fires));
  expect(await wheel.fires()).toHaveLength(fires);
  expect(await look(wheel)).toMatchObject({ isHere: 'frame' in query });
});

test('a surface that draws no frame still pays out', async () => {
  const wheel = await overlays.open('wheel', { query: QUICK });
  await wheel.page.evaluate(() => {
    window.requestAnimationFrame = () => 1;
  });
  await wheel.say('onTiktokGift', gift());
  await wheel.pass(ENTER_MS + 2200);
  expect(await wheel.fires()).toHaveLength(1);
});

test('between its moments the wheel asks for no frame', async () => {
  const { page, say, pass } = await overlays.open('wheel', { query: QUICK });
  await page.evaluate(() => {
    const ask = window.requestAnimationFrame;
    const frames = { asked: 0 };
    window.requestAnimationFrame = (step) => {
      frames.asked++;
      return ask(step);
    };
    Object.assign(window, { frames });
  });
  const asked = () => page.evaluate(() => (window as unknown as { frames: { asked: number } }).frames.asked);
  await pass(5000);
  expect(await asked()).toBe(0);

  await say('onTiktokGift', gift());
  await pass(ENTER_MS + 2200 + 800 + 3000);
  const during = await asked();
  expect(during).toBeGreaterThan(100);
  await pass(5000);
  expect(await asked()).toBe(during);
  // Looping styles ask for frames of their own.
  const loops = () =>
    document
      .getAnimations()
      .filter(
        (each) =>
          each.playState === 'running' && each.effect?.getTiming().iterations === Number.POSITIVE_INFINITY,
      ).length;
  expect(await page.evaluate(loops)).toBe(0);
});

test.each([
  ['de', 'Das große Glücksrad der Woche', 'Geschwindigkeitsbegrenzung'],
  ['ru', 'Большое колесо фортуны', 'Подарок для подписчика'],
  ['ja', '視聴者参加型ルーレット大会', 'リクエスト曲を一曲歌います'],
])('in %s nothing leaves the frame, however narrow', async (lang, title, prize) => {
  const wheel = await overlays.open('wheel', {
    query: { ...QUICK, lang, title, t1: prize, t2: prize, t3: prize },
    width: 620,
    height: 720,
    isStill: true,
  });
  await wheel.say('onTiktokGift', gift({ sender: 'a_handle_of_24_character' }));
  await wheel.pass(ENTER_MS + 2200);
  const [fire] = await wheel.fires();
  await wheel.say('onWidgetFired', { key: fire?.key ?? '', ok: true, reason: '' });

  const outside = () => {
    for (const each of document.getAnimations()) each.finish();
    const parts = document.querySelectorAll('.marquee, .pointer, .stand, .plate, .who, .wk-ingame');
    return [...parts]
      .filter((part) => {
        const box = part.getBoundingClientRect();
        const isCut = part.scrollWidth > part.clientWidth + 1 && part.matches('.who');
        return isCut || box.left < 0 || box.top < 0 || box.right > innerWidth || box.bottom > innerHeight;
      })
      .map((part) => `${part.getAttribute('class')} ${JSON.stringify(part.getBoundingClientRect())}`);
  };
  expect(await wheel.page.evaluate(outside)).toEqual([]);
  const resized = wheel.page.evaluate(
    () => new Promise<void>((heard) => window.addEventListener('resize', () => heard(), { once: true })),
  );
  await wheel.page.setViewportSize({ width: 200, height: 900 });
  await resized;
  expect(await wheel.page.evaluate(outside)).toEqual([]);
  expect(wheel.errors).toEqual([]);
});

test('a frame of one pixel breaks nothing', async () => {
  const wheel = await overlays.open('wheel', { query: { ...QUICK, title: 'Spin' }, width: 1, height: 1 });
  await wheel.say('onTiktokGift', gift());
  await wheel.pass(ENTER_MS + 2200);
  expect(await wheel.fires()).toHaveLength(1);
  expect(wheel.errors).toEqual([]);
});
