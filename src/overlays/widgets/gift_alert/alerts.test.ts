import { expect, test } from 'vitest';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { type Alert, type AlertLevel, createAlert, enqueue } from './alerts.ts';

const gift: GiftEvent = {
  giftId: 5655,
  name: 'rose',
  rawName: 'Rose',
  count: 1,
  sender: 'kayla',
  nickname: 'Kayla',
  profilePicture: '',
  giftType: 0,
  coins: 1,
  repeatEnd: false,
  msgId: 'm1',
  groupId: '',
  image: '',
};
const thresholds = { min: 0, mid: 100, big: 1000, huge: 10_000 };

test.each([
  [0, {}, 0, false],
  [99, {}, 0, false],
  [100, {}, 1, false],
  [1000, {}, 2, true],
  [10_000, {}, 3, true],
  [20_000, { big: 0 }, 3, false],
  [500, { mid: 0 }, 0, false],
  [600, { mid: 5000, huge: 500 }, 3, true],
])(
  'a combo worth %i diamonds, with the settings %o, has level %i',
  (value, changedThresholds, level, gold) => {
    expect(createAlert(gift, 1, value, { ...thresholds, ...changedThresholds })).toMatchObject({
      level,
      gold,
    });
  },
);

test('a combo below the lowest value gets no alert', () => {
  expect(createAlert(gift, 99, 99, { ...thresholds, min: 100 })).toBe(undefined);
  expect(createAlert(gift, 100, 100, { ...thresholds, min: 100 })).toMatchObject({ count: 100 });
});

test('at most six alerts wait, and small ones are dropped first', () => {
  const alert = (sender: string, level: AlertLevel): Alert => ({
    sender,
    level,
    gift: 'Rose',
    count: 1,
    gold: false,
    avatar: '',
    img: '',
  });
  const queue = (...alerts: [string, AlertLevel][]) =>
    alerts
      .reduce<readonly Alert[]>((waiting, [sender, level]) => enqueue(waiting, alert(sender, level)), [])
      .map(({ sender }) => sender)
      .join('');

  expect(queue(['a', 0], ['b', 0], ['c', 0], ['d', 0], ['e', 0], ['f', 0], ['g', 0])).toBe('bcdefg');
  expect(queue(['a', 2], ['b', 0], ['c', 0], ['d', 0], ['e', 0], ['f', 0], ['g', 3])).toBe('acdefg');
  expect(queue(['a', 2], ['b', 2], ['c', 2], ['d', 2], ['e', 2], ['f', 2], ['g', 0])).toBe('abcdef');
});
