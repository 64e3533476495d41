import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift, streak } from './gifts.ts';
import { handOver } from './handOver.ts';
import { openOnStream } from './onStream.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('combo_meter');
});
afterAll(() => overlays.close());

const frame = { width: 520, height: 260 };
const query = { tiers: '10,20', wg: 'ollies-stack', ka: 'tnt' };
const rose = (count: number, given: Partial<GiftEvent> = {}) => gift({ giftType: 1, count, ...given });

const look = ({ page }: WidgetPage) =>
  page.evaluate(() => {
    const read = (part: string) =>
      document.querySelector<HTMLElement>(part)?.innerText.replace(/\s+/g, ' ').trim() ?? '';
    if (document.querySelector('.card.away')) return 'away';
    const stamp = read('.stamp:not([hidden]) b');
    const more = read('.more:not([hidden])');
    return [read('.who'), read('.count'), stamp, document.querySelector('.wk-ingame.on') && 'in game', more]
      .filter(Boolean)
      .join(' | ');
  });

test('the longest streak has the card, and each that gets to the top fires once for all surfaces', async () => {
  const stream = await openOnStream(overlays, 'combo_meter', { ...frame, query });
  const expectLook = async (expected: string) =>
    expect(await Promise.all(stream.surfaces.map(look))).toEqual([expected, expected]);
  await stream.give(streak(4).slice(0, -1), 50);
  await expectLook('away');
  await stream.give([rose(5), rose(20)]);
  await stream.pass(400);
  await expectLook('@kayla | x 20 | in game');
  // Less than a clear lead waits; both have fired.
  await stream.give([rose(1, { sender: 'mia' }), rose(26, { sender: 'mia' })]);
  await stream.pass(400);
  await expectLook('@kayla | x 20 | in game | +1 MORE COMBO');
  await stream.give([rose(27, { sender: 'mia' })]);
  await expectLook('@mia | x 27 | in game | +1 MORE COMBO');
  expect(stream.ran.map(({ sender }) => sender)).toEqual(['kayla', 'mia']);
  // It ends; the other one goes on, and takes the card without its leaving.
  await stream.give([rose(27, { sender: 'mia', repeatEnd: true }), rose(21)]);
  await stream.pass(1000);
  await expectLook('@mia | x 27 | COMBO x27! | in game | +1 MORE COMBO');
  for (let count = 22; count < 26; count++) await stream.give([rose(count)], 600);
  await expectLook('@kayla | x 25 | in game');
  expect(stream.ran).toHaveLength(2);
  expect(stream.errors()).toEqual([]);
});

test.each([
  ['in motion', {}],
  ['with less motion', { isStill: true }],
])('a streak that falls silent is stamped, and counts on if it goes on, %s', async (_, options) => {
  const widget = await overlays.open('combo_meter', { ...frame, ...options, query });
  const give = async (count: number) => widget.say('onTiktokGift', rose(count));
  await give(1);
  await give(7);
  await widget.pass(4000);
  expect(await look(widget)).toBe('@kayla | x 7 | COMBO x7!');
  await give(8);
  expect(await look(widget)).toBe('@kayla | x 8');
  await widget.pass(4000);
  // The room closes it late, with one more gift.
  await widget.say('onTiktokGift', rose(9, { repeatEnd: true }));
  expect(await look(widget)).toBe('@kayla | x 8 | COMBO x9!');
  await widget.pass(4000);
  expect(await look(widget)).toBe('away');
  // Several at once come whole: they are read first, then stamped. A test asks nothing of the game.
  await widget.say('onTiktokGift', gift({ count: 30, test: true, sender: '<b>lou</b>' }));
  await widget.pass(300);
  expect(await look(widget)).toBe('@<b>lou</b> | x 30');
  await widget.pass(500);
  expect(await look(widget)).toBe('@<b>lou</b> | x 30 | COMBO x30!');
  await widget.pass(70_000);
  expect(await widget.fires()).toEqual([]);
  expect(widget.errors).toEqual([]);
});

test('a combo keeps its card and its count with another setting, and is thanked there', async () => {
  const [old, next] = [
    await overlays.open('combo_meter', { ...frame, query }),
    await overlays.open('combo_meter', { ...frame, query: { ...query, vol: 10 } }),
  ];
  for (const count of [5, 12]) await old.say('onTiktokGift', rose(count));
  await old.pass(400);
  await handOver(old, next, () => next.say('onTiktokGift', rose(15)));
  expect(await look(next)).toBe('@kayla | x 15');
  await next.say('onTiktokGift', rose(20, { repeatEnd: true }));
  await next.pass(1000);
  expect(await look(next)).toBe('@kayla | x 20 | COMBO x20!');
  expect(await Promise.all([old, next].map(async ({ fires }) => (await fires()).length))).toEqual([0, 1]);
  expect([...old.errors, ...next.errors]).toEqual([]);
});

test('what goes on with another setting does so in silence', async () => {
  const open = async (vol: number) => {
    const widget = await overlays.open('combo_meter', { ...frame, query: { ...query, vol } });
    await widget.page.evaluate(() => {
      const played: string[] = [];
      Object.assign(window, { played });
      HTMLMediaElement.prototype.play = async function () {
        played.push(this.src.replace(/.*\//, ''));
      };
    });
    return widget;
  };
  const played = ({ page }: WidgetPage) =>
    page.evaluate(() => (window as unknown as { played: string[] }).played);
  const [first, second, third] = [await open(50), await open(60), await open(70)];
  await first.say('onTiktokGift', rose(5));
  await first.pass(1000);
  expect(await played(first)).toEqual(['alert_pop.mp3']);
  await handOver(first, second);
  await second.pass(1000);
  expect([await look(second), await played(second)]).toEqual(['@kayla | x 5', []]);
  await second.say('onTiktokGift', rose(5, { repeatEnd: true }));
  await second.pass(1000);
  expect(await played(second)).toEqual(['combo_end.mp3']);
  await handOver(second, third);
  expect(await look(third)).toBe('@kayla | x 5 | COMBO x5!');
  expect(await third.page.locator('.wk-slam').count()).toBe(0);
  await third.pass(10_000);
  expect([await look(third), await played(third)]).toEqual(['away', []]);
});

test('framing shows what the card looks like, but never takes it from a streak', async () => {
  const widget = await overlays.open('combo_meter', { ...frame, query });
  await widget.say('onFraming', { on: true });
  expect(await look(widget)).toBe('@comet.watcher | x 37 | +1 MORE COMBO');
  await widget.say('onFraming', { on: false });
  expect(await look(widget)).toBe('away');
  await widget.say('onFraming', { on: true });
  await widget.say('onTiktokGift', rose(6));
  await widget.say('onFraming', { on: false });
  expect(await look(widget)).toBe('@kayla | x 6');
  await widget.pass(90_000);
  expect(await look(widget)).toBe('away');
  expect(await widget.costOf(60_000)).toEqual({ frames: 0, loops: 0 });
});

test('a gift keeps its English name where the page writes Turkish capitals', async () => {
  const { page, say } = await overlays.open('combo_meter', { ...frame, query: { ...query, lang: 'tr' } });
  await say('onTiktokGift', rose(7, { name: 'Finger Heart', rawName: 'Finger Heart' }));
  expect(await page.locator('.gift-name').innerText()).toBe('FINGER HEART');
  await say('onTiktokGift', rose(30, { sender: 'mia', name: '', rawName: '' }));
  await expect.poll(() => page.locator('.gift-name').innerText()).toBe('HEDİYE');
});
