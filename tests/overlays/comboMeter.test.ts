/*
 * Sends streaks of gifts to the combo meter widget and compares its card with one line of text,
 * which `readDisplay` builds from the visible parts. Time passes only as far as a test advances
 * it, so the order of gifts and waits decides whether a streak is running, stamped as ended or
 * gone. Some tests run several copies at once or hand a combo from one page to the next, and check
 * that actions and sounds aren't repeated. One browser serves all tests, and each test opens new
 * pages.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { simulateStreamWithCopies } from './simulateStreamWithCopies.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('combo_meter');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 520, height: 260 };
/**
 * The highest level is 20, so the tests choose counts below it when no action may fire, and counts
 * from 20 on when one should.
 */
const query = { tiers: '10,20', wg: 'ollies-stack', ka: 'tnt' };
/**
 * `count` is the streak's total so far, not an addition: `rose(5)` and then `rose(20)` make a
 * streak of 20. `fields` comes last and can replace each default.
 */
const rose = (count: number, fields: Partial<GiftEvent> = {}) => gift({ giftType: 1, count, ...fields });

const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    // Joins line breaks and repeated spaces into one space, so the layout of the card doesn't
    // affect the comparison. A missing element gives an empty text.
    const readText = (selector: string) =>
      document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim() ?? '';
    // An absent card counts as 'away', whatever texts its elements still hold.
    if (document.querySelector('.card.away')) return 'away';
    const stamp = readText('.stamp:not([hidden]) b');
    const moreText = readText('.more:not([hidden])');
    return [
      readText('.who'),
      readText('.count'),
      stamp,
      document.querySelector('.wk-ingame.on') && 'in game',
      moreText,
    ]
      .filter(Boolean)
      .join(' | ');
  });

test('the longest streak is on the card, and each streak that reaches the highest level fires its action once for all copies', async () => {
  const stream = await simulateStreamWithCopies(widgetBrowser, 'combo_meter', { ...frameSize, query });
  // Exactly two copies must be open, and both must show the same.
  const expectDisplay = async (expected: string) =>
    expect(await Promise.all(stream.copies.map(readDisplay))).toEqual([expected, expected]);
  await stream.sendGifts(streak(4).slice(0, -1), 50);
  await expectDisplay('away');
  await stream.sendGifts([rose(5), rose(20)]);
  await stream.advanceTime(400);
  await expectDisplay('@kayla | x 20 | in game');
  // Mia's streak is longer, but not by enough to replace Kayla's. Both have fired the action.
  await stream.sendGifts([rose(1, { sender: 'mia' }), rose(26, { sender: 'mia' })]);
  await stream.advanceTime(400);
  await expectDisplay('@kayla | x 20 | in game | +1 MORE COMBO');
  // Against Kayla's 20, a count of 26 left the card with her, but 27 takes it over.
  await stream.sendGifts([rose(27, { sender: 'mia' })]);
  await expectDisplay('@mia | x 27 | in game | +1 MORE COMBO');
  expect(stream.firedActions.map(({ sender }) => sender)).toEqual(['kayla', 'mia']);
  // Mia's streak ends. Kayla's streak continues, and replaces it while the card stays visible.
  await stream.sendGifts([rose(27, { sender: 'mia', repeatEnd: true }), rose(21)]);
  await stream.advanceTime(1000);
  await expectDisplay('@mia | x 27 | COMBO x27! | in game | +1 MORE COMBO');
  // Counts 22 to 25 keep Kayla's streak alive until the card turns to her. Her streak is still
  // above 20, but its action has already fired, so the total stays at two.
  for (let count = 22; count < 26; count++) await stream.sendGifts([rose(count)], 600);
  await expectDisplay('@kayla | x 25 | in game');
  expect(stream.firedActions).toHaveLength(2);
  expect(stream.getErrors()).toEqual([]);
});

test.each([
  ['with animations', {}],
  ['with reduced motion', { hasReducedMotion: true }],
])(
  'a streak without new gifts is stamped as ended, but counts on if it continues, %s',
  async (_, options) => {
    const widget = await widgetBrowser.open('combo_meter', { ...frameSize, ...options, query });
    const sendRose = async (count: number) => widget.sendEvent('onTiktokGift', rose(count));
    await sendRose(1);
    await sendRose(7);
    // After 4000 ms without a gift, the streak is stamped as ended. The stamp is provisional: the
    // next count, 8, removes it again.
    await widget.advanceTime(4000);
    expect(await readDisplay(widget)).toBe('@kayla | x 7 | COMBO x7!');
    await sendRose(8);
    expect(await readDisplay(widget)).toBe('@kayla | x 8');
    await widget.advanceTime(4000);
    // TikTok closes the streak late, with one more gift.
    await widget.sendEvent('onTiktokGift', rose(9, { repeatEnd: true }));
    // The closing gift changes only the stamp: the card still counts 8, while the stamp names the
    // final 9.
    expect(await readDisplay(widget)).toBe('@kayla | x 8 | COMBO x9!');
    await widget.advanceTime(4000);
    expect(await readDisplay(widget)).toBe('away');
    // For several gifts at once, the card first shows the count, and then the stamp. A test gift fires no
    // action.
    await widget.sendEvent('onTiktokGift', gift({ count: 30, test: true, sender: '<b>lou</b>' }));
    await widget.advanceTime(300);
    expect(await readDisplay(widget)).toBe('@<b>lou</b> | x 30');
    await widget.advanceTime(500);
    expect(await readDisplay(widget)).toBe('@<b>lou</b> | x 30 | COMBO x30!');
    // The test gift's 30 is above the highest level and the real streak ended at 9, so no action
    // may have been requested even after this long wait.
    await widget.advanceTime(70_000);
    expect(await widget.getActionRequests()).toEqual([]);
    expect(widget.errors).toEqual([]);
  },
);

test('after a changed setting, a combo keeps its card and its count, and the new page also shows its end', async () => {
  const [oldPage, nextPage] = [
    await widgetBrowser.open('combo_meter', { ...frameSize, query }),
    await widgetBrowser.open('combo_meter', { ...frameSize, query: { ...query, vol: 10 } }),
  ];
  // Both counts stay below 20, so the old page has no reason to fire. The level is reached only on
  // the new page, which must request the single action.
  for (const count of [5, 12]) await oldPage.sendEvent('onTiktokGift', rose(count));
  await oldPage.advanceTime(400);
  // The gift of 15 is sent to the new page as part of the move, and it must count on from the old
  // page's combo.
  await moveStateToNewPage(oldPage, nextPage, () => nextPage.sendEvent('onTiktokGift', rose(15)));
  expect(await readDisplay(nextPage)).toBe('@kayla | x 15');
  await nextPage.sendEvent('onTiktokGift', rose(20, { repeatEnd: true }));
  await nextPage.advanceTime(1000);
  expect(await readDisplay(nextPage)).toBe('@kayla | x 20 | COMBO x20!');
  expect(
    await Promise.all(
      [oldPage, nextPage].map(async ({ getActionRequests }) => (await getActionRequests()).length),
    ),
  ).toEqual([0, 1]);
  expect([...oldPage.errors, ...nextPage.errors]).toEqual([]);
});

test('after a changed setting, the new page doesn’t repeat the sounds of a combo that it continues', async () => {
  const openWidget = async (vol: number) => {
    const widget = await widgetBrowser.open('combo_meter', { ...frameSize, query: { ...query, vol } });
    // Replaces `play` after the page has opened, so the list holds the sounds from then on. It is
    // kept on `window` because a later `evaluate` can't reach this function's variables.
    await widget.page.evaluate(() => {
      const playedSounds: string[] = [];
      Object.assign(window, { played: playedSounds });
      HTMLMediaElement.prototype.play = async function () {
        // Keeps only the file's name, the part after the last slash.
        playedSounds.push(this.src.replace(/.*\//, ''));
      };
    });
    return widget;
  };
  const getPlayedSounds = ({ page }: WidgetPage) =>
    page.evaluate(() => (window as unknown as { played: string[] }).played);
  const [firstPage, secondPage, thirdPage] = [
    await openWidget(50),
    await openWidget(60),
    await openWidget(70),
  ];
  await firstPage.sendEvent('onTiktokGift', rose(5));
  await firstPage.advanceTime(1000);
  expect(await getPlayedSounds(firstPage)).toEqual(['alert_pop.mp3']);
  await moveStateToNewPage(firstPage, secondPage);
  await secondPage.advanceTime(1000);
  expect([await readDisplay(secondPage), await getPlayedSounds(secondPage)]).toEqual(['@kayla | x 5', []]);
  // The count is still 5 and only `repeatEnd` is new, so the end must be the one thing that is
  // heard.
  await secondPage.sendEvent('onTiktokGift', rose(5, { repeatEnd: true }));
  await secondPage.advanceTime(1000);
  expect(await getPlayedSounds(secondPage)).toEqual(['combo_end.mp3']);
  await moveStateToNewPage(secondPage, thirdPage);
  expect(await readDisplay(thirdPage)).toBe('@kayla | x 5 | COMBO x5!');
  // The stamp is already there when the third page takes over, so it must appear without
  // `.wk-slam`.
  expect(await thirdPage.page.locator('.wk-slam').count()).toBe(0);
  await thirdPage.advanceTime(10_000);
  expect([await readDisplay(thirdPage), await getPlayedSounds(thirdPage)]).toEqual(['away', []]);
});

test('while the capture window is visible, the widget shows a sample, but never in place of a real streak', async () => {
  const widget = await widgetBrowser.open('combo_meter', { ...frameSize, query });
  await widget.sendEvent('onFraming', { on: true });
  expect(await readDisplay(widget)).toBe('@comet.watcher | x 37 | +1 MORE COMBO');
  await widget.sendEvent('onFraming', { on: false });
  expect(await readDisplay(widget)).toBe('away');
  await widget.sendEvent('onFraming', { on: true });
  // This gift arrives while the sample is allowed. Once the capture window is hidden, the real
  // streak must still be on the card.
  await widget.sendEvent('onTiktokGift', rose(6));
  await widget.sendEvent('onFraming', { on: false });
  expect(await readDisplay(widget)).toBe('@kayla | x 6');
  await widget.advanceTime(90_000);
  expect(await readDisplay(widget)).toBe('away');
  // With the card away, the widget must rest completely: it draws no frames and leaves no endless
  // animation running.
  expect(await widget.countFramesAndAnimations(60_000)).toEqual({ frames: 0, endlessAnimations: 0 });
});

test('an English gift name isn’t written with Turkish capitals', async () => {
  const { page, sendEvent } = await widgetBrowser.open('combo_meter', {
    ...frameSize,
    query: { ...query, lang: 'tr' },
  });
  // Turkish turns 'i' into 'İ', so with the page's language the English name would become 'FİNGER
  // HEART'.
  await sendEvent('onTiktokGift', rose(7, { name: 'Finger Heart', rawName: 'Finger Heart' }));
  expect(await page.locator('.gift-name').innerText()).toBe('FINGER HEART');
  // Without a name, the widget shows its own Turkish word, which does need the 'İ'. Mia's 30 beats
  // Kayla's 7, but the card takes a moment to change, hence the poll.
  await sendEvent('onTiktokGift', rose(30, { sender: 'mia', name: '', rawName: '' }));
  await expect.poll(() => page.locator('.gift-name').innerText()).toBe('HEDİYE');
});
