import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { createSessionTotals, readShownStats } from './totals.ts';

test.each([
  ['', ['viewers', 'likes', 'diamonds']],
  ['hearts, __proto__', ['viewers', 'likes', 'diamonds']],
  [' Gifts ,coins', ['gifts']],
  ['likes，gifts、viewers', ['likes', 'gifts', 'viewers']],
  ['diamonds,viewers,diamonds', ['diamonds', 'viewers']],
])('the setting "%s" shows %j', (list, stats) => expect(readShownStats(list)).toEqual(stats));

test('totals add up the likes and gifts, and follow the number of viewers', () => {
  const totals = createSessionTotals();
  const changes = [
    totals.setViewerCount({ viewers: 120 }),
    totals.setViewerCount({ viewers: NaN, count: 118 }),
    totals.setViewerCount({} as never),
    totals.addLikes({ count: 15 }),
    totals.addLikes({}),
    ...streak(10, { coins: 5 }).map(totals.addGift),
    totals.addGift(gift({ count: 3, coins: undefined as never })),
  ].flat();
  const latestChanges = Object.fromEntries(
    changes.map(({ stat, total, difference }) => [stat, [total, difference]]),
  );
  expect(latestChanges).toEqual({ viewers: [118, -2], likes: [16, 1], gifts: [13, 3], diamonds: [50, 0] });
});
