import type { GiftEvent } from '../../src/shared/records/live.ts';

let message = 0;

/** A rose from kayla, unless it says otherwise, with a message id of its own. */
export const gift = (given: Partial<GiftEvent> = {}): GiftEvent => ({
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
  msgId: `m${++message}`,
  groupId: '',
  image: '',
  ...given,
});

/** A streak as the room sends it: 1, 2 … n, and a closing event that says n again. */
export const streak = (n: number, given: Partial<GiftEvent> = {}): GiftEvent[] => [
  ...Array.from({ length: n }, (_, i) => gift({ giftType: 1, ...given, count: i + 1 })),
  gift({ giftType: 1, ...given, count: n, repeatEnd: true }),
];
