import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';
import { QUICK_PRIZES } from './quickPrizes.ts';

/** What the widgets that draw a prize must all do. */
const SHOWS = [
  { kind: 'wheel', up: '.banner.up', who: '.who bdi', playMs: 400 + 1500 + 700 },
  { kind: 'slots', up: '.payout.up', who: '.who bdi', playMs: 380 + 780 + 1500 + 800 },
  { kind: 'plinko', up: '.winner.up', who: '.credit bdi', playMs: 380 + 540 + 1200 + 260 },
  { kind: 'case_open', up: '.banner.up', who: '.who bdi', playMs: 340 + 1000 + 1500 + 480 },
];
const HOLD_MS = QUICK_PRIZES.hold;

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays(...SHOWS.map(({ kind }) => kind));
});
afterAll(() => overlays.close());

describe.each(SHOWS)('$kind', ({ kind, up, who, playMs }) => {
  const look = ({ page }: WidgetPage) =>
    page.evaluate(
      ([plate, viewer]) => {
        const query = (selector: string) => document.querySelector<HTMLElement>(selector);
        return {
          isHere: !query('.wk-stage')?.classList.contains('away'),
          prize: query(`${plate} .prize`)?.textContent,
          who: query(viewer)?.textContent,
          isInGame: query('.wk-ingame')?.classList.contains('on'),
        };
      },
      [up, who] as const,
    );

  test('every surface shows one prize, also one opened late, and the game runs it once', async () => {
    const stream = await openOnStream(overlays, kind, { query: QUICK_PRIZES });
    for (const [i, sender] of ['<b>kayla</b>', 'mia'].entries()) {
      if (i > 0) await stream.openLate();
      await stream.give([gift({ sender })]);
      await stream.pass(playMs + 400);
      const [first, ...others] = await Promise.all(stream.surfaces.map(look));
      expect(first).toMatchObject({ isHere: true, prize: expect.stringMatching(/\w/), isInGame: true });
      expect(first?.who).toBe(`@${sender}`);
      expect(others).toEqual(others.map(() => first));
      expect(stream.ran).toHaveLength(i + 1);
      await stream.pass(HOLD_MS + 400);
      expect(await look(stream.surfaces[0]!)).toMatchObject({ isHere: false, isInGame: false });
    }
    expect(stream.errors()).toEqual([]);
  });

  test('without a running game the same show plays, and no chip promises anything', async () => {
    const stream = await openOnStream(overlays, kind, { count: 1, query: QUICK_PRIZES, game: null });
    await stream.give([gift()]);
    await stream.pass(playMs + 400);
    expect(await look(stream.surfaces[0]!)).toMatchObject({
      prize: expect.stringMatching(/\w/),
      isInGame: false,
    });
    expect(stream.ran).toEqual([]);
  });

  test.each([
    ['a streak of three, counted by gift', { per: 'gift' }, streak(3), 3],
    ['a streak of three, counted by combo', {}, streak(3), 1],
    ['ten gifts at once, of which eight can wait', { per: 'gift', hold: 800 }, [gift({ count: 10 })], 9],
    ['two gifts without a queue', { queue: 'off' }, [gift(), gift()], 1],
    ['a test gift', {}, [gift({ test: true })], 0],
    ['a gift on Studio’s canvas', { frame: 1 }, [gift()], 0],
  ])('%s', async (_, more, events, fires) => {
    const widget = await overlays.open(kind, { query: { ...QUICK_PRIZES, ...more }, isBare: true });
    for (const event of events) await widget.say('onTiktokGift', event);
    await widget.pass(playMs + 50);
    expect((await look(widget)).prize).toMatch(/\w/);
    await widget.pass((playMs + HOLD_MS) * Math.max(1, fires));
    expect(await widget.fires()).toHaveLength(fires);
    expect(await look(widget)).toMatchObject({ isHere: 'frame' in more });
    expect(widget.errors).toEqual([]);
  });

  test('a surface that draws no frame still pays out', async () => {
    const widget = await overlays.open(kind, { query: QUICK_PRIZES });
    await widget.page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
    });
    await widget.say('onTiktokGift', gift());
    await widget.pass(playMs);
    expect(await widget.fires()).toHaveLength(1);
  });

  test('a surface that lags by minutes shows the same prize, and asks for no second one', async () => {
    const widget = await overlays.open(kind, { query: QUICK_PRIZES });
    const first = gift();
    await widget.say('onTiktokGift', first);
    await widget.pass(playMs + HOLD_MS + 1000);
    const [fire] = await widget.fires();
    const next = gift();
    await widget.say('onTiktokGift', next);
    // Another surface was there long before.
    const key = String(fire?.key).replace(`:${first.msgId}#`, `:${next.msgId}#`);
    await widget.say('onWidgetFired', { key, ok: true, reason: '' });
    await widget.pass(playMs + 400);
    expect(await look(widget)).toMatchObject({ prize: expect.stringMatching(/\w/), isInGame: true });
    expect(await widget.fires()).toEqual([fire]);
  });

  test('between its moments it costs nothing', async () => {
    const { say, costOf } = await overlays.open(kind, { query: QUICK_PRIZES });
    expect((await costOf(5000)).frames).toBe(0);
    await say('onTiktokGift', gift());
    expect((await costOf(playMs + HOLD_MS + 3000)).frames).toBeGreaterThan(80);
    expect(await costOf(5000)).toEqual({ frames: 0, loops: 0 });
  });

  test('a frame of one pixel breaks nothing', async () => {
    const widget = await overlays.open(kind, {
      query: { ...QUICK_PRIZES, title: 'Win' },
      width: 1,
      height: 1,
    });
    await widget.say('onTiktokGift', gift());
    await widget.pass(playMs);
    expect(await widget.fires()).toHaveLength(1);
    expect(widget.errors).toEqual([]);
  });
});
