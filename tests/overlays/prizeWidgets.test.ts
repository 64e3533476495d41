import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';
import { QUICK_PRIZE_SETTINGS } from './quickPrizeSettings.ts';

/**
 * The widgets that draw a prize: selectors for the prize's plate and the viewer's name, and the time until
 * the prize is shown, in ms.
 */
const WIDGETS = [
  { kind: 'wheel', prizePlate: '.banner.up', viewerName: '.who bdi', playMs: 400 + 1500 + 700 },
  { kind: 'slots', prizePlate: '.payout.up', viewerName: '.who bdi', playMs: 380 + 780 + 1500 + 800 },
  { kind: 'plinko', prizePlate: '.winner.up', viewerName: '.credit bdi', playMs: 380 + 540 + 1200 + 260 },
  { kind: 'case_open', prizePlate: '.banner.up', viewerName: '.who bdi', playMs: 340 + 1000 + 1500 + 480 },
];
const HOLD_MS = QUICK_PRIZE_SETTINGS.hold;

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser(...WIDGETS.map(({ kind }) => kind));
});
afterAll(() => widgetBrowser.close());

describe.each(WIDGETS)('$kind', ({ kind, prizePlate, viewerName, playMs }) => {
  const readDisplay = ({ page }: WidgetPage) =>
    page.evaluate(
      ([plateSelector, viewerSelector]) => {
        const find = (selector: string) => document.querySelector<HTMLElement>(selector);
        return {
          isHere: !find('.wk-stage')?.classList.contains('away'),
          prize: find(`${plateSelector} .prize`)?.textContent,
          who: find(viewerSelector)?.textContent,
          isInGame: find('.wk-ingame')?.classList.contains('on'),
        };
      },
      [prizePlate, viewerName] as const,
    );

  test('all copies show the same prize, even one that was opened late, and the game runs it once', async () => {
    const stream = await simulateStreamWithCopies(widgetBrowser, kind, { query: QUICK_PRIZE_SETTINGS });
    for (const [i, sender] of ['<b>kayla</b>', 'mia'].entries()) {
      if (i > 0) await stream.openLateCopy();
      await stream.sendGifts([gift({ sender })]);
      await stream.advanceTime(playMs + 400);
      const [firstDisplay, ...otherDisplays] = await Promise.all(stream.copies.map(readDisplay));
      expect(firstDisplay).toMatchObject({
        isHere: true,
        prize: expect.stringMatching(/\w/),
        isInGame: true,
      });
      expect(firstDisplay?.who).toBe(`@${sender}`);
      expect(otherDisplays).toEqual(otherDisplays.map(() => firstDisplay));
      expect(stream.firedActions).toHaveLength(i + 1);
      await stream.advanceTime(HOLD_MS + 400);
      expect(await readDisplay(stream.copies[0]!)).toMatchObject({ isHere: false, isInGame: false });
    }
    expect(stream.getErrors()).toEqual([]);
  });

  test('without a running game, the same animation plays, but the IN GAME chip stays dark', async () => {
    const stream = await simulateStreamWithCopies(widgetBrowser, kind, {
      copyCount: 1,
      query: QUICK_PRIZE_SETTINGS,
      gameId: null,
    });
    await stream.sendGifts([gift()]);
    await stream.advanceTime(playMs + 400);
    expect(await readDisplay(stream.copies[0]!)).toMatchObject({
      prize: expect.stringMatching(/\w/),
      isInGame: false,
    });
    expect(stream.firedActions).toEqual([]);
  });

  test.each([
    ['a streak of three runs three prizes if each gift counts', { per: 'gift' }, streak(3), 3],
    ['a streak of three runs one prize if each combo counts', {}, streak(3), 1],
    [
      'of ten gifts at once, nine run a prize, because only eight can wait',
      { per: 'gift', hold: 800 },
      [gift({ count: 10 })],
      9,
    ],
    ['without a queue, the second of two gifts runs no prize', { queue: 'off' }, [gift(), gift()], 1],
    ['a test gift runs no prize', {}, [gift({ test: true })], 0],
    ['a preview on Studio’s canvas runs no prize', { frame: 1 }, [gift()], 0],
  ])('%s', async (_, settings, events, expectedCount) => {
    const widget = await widgetBrowser.open(kind, {
      query: { ...QUICK_PRIZE_SETTINGS, ...settings },
      areMediaFilesMissing: true,
    });
    for (const event of events) await widget.sendEvent('onTiktokGift', event);
    await widget.advanceTime(playMs + 50);
    expect((await readDisplay(widget)).prize).toMatch(/\w/);
    await widget.advanceTime((playMs + HOLD_MS) * Math.max(1, expectedCount));
    expect(await widget.getActionRequests()).toHaveLength(expectedCount);
    expect(await readDisplay(widget)).toMatchObject({ isHere: 'frame' in settings });
    expect(widget.errors).toEqual([]);
  });

  test('a copy that draws no frames still requests its prize', async () => {
    const widget = await widgetBrowser.open(kind, { query: QUICK_PRIZE_SETTINGS });
    await widget.page.evaluate(() => {
      window.requestAnimationFrame = () => 1;
    });
    await widget.sendEvent('onTiktokGift', gift());
    await widget.advanceTime(playMs);
    expect(await widget.getActionRequests()).toHaveLength(1);
  });

  test('a copy that is minutes late shows the same prize, but doesn’t request it', async () => {
    const widget = await widgetBrowser.open(kind, { query: QUICK_PRIZE_SETTINGS });
    const firstGift = gift();
    await widget.sendEvent('onTiktokGift', firstGift);
    await widget.advanceTime(playMs + HOLD_MS + 1000);
    const [request] = await widget.getActionRequests();
    const nextGift = gift();
    await widget.sendEvent('onTiktokGift', nextGift);
    // The launcher reports that the game has already run this prize for another copy.
    const key = String(request?.key).replace(`:${firstGift.msgId}#`, `:${nextGift.msgId}#`);
    await widget.sendEvent('onWidgetFired', { key, ok: true, reason: '' });
    await widget.advanceTime(playMs + 400);
    expect(await readDisplay(widget)).toMatchObject({ prize: expect.stringMatching(/\w/), isInGame: true });
    expect(await widget.getActionRequests()).toEqual([request]);
  });

  test('between two animations, the widget uses no processor time', async () => {
    const { sendEvent, countFramesAndAnimations } = await widgetBrowser.open(kind, {
      query: QUICK_PRIZE_SETTINGS,
    });
    expect((await countFramesAndAnimations(5000)).frames).toBe(0);
    await sendEvent('onTiktokGift', gift());
    expect((await countFramesAndAnimations(playMs + HOLD_MS + 3000)).frames).toBeGreaterThan(80);
    expect(await countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
  });

  test('a frame of one pixel causes no error', async () => {
    const widget = await widgetBrowser.open(kind, {
      query: { ...QUICK_PRIZE_SETTINGS, title: 'Win' },
      width: 1,
      height: 1,
    });
    await widget.sendEvent('onTiktokGift', gift());
    await widget.advanceTime(playMs);
    expect(await widget.getActionRequests()).toHaveLength(1);
    expect(widget.errors).toEqual([]);
  });
});
