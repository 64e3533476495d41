import { seededRandom } from '../../local/room/random.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';

let lastMessageNumber = 0;

/** What widgets draw by chance follows the ids: those of a file are the same in every run, whichever ran before it. */
export const resetMessageIds = (): void => void (lastMessageNumber = 0);

/** A rose from kayla, unless it says otherwise, with a message id of its own. */
export const gift = (fields: Partial<GiftEvent> = {}): GiftEvent => ({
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
  msgId: `m${++lastMessageNumber}`,
  groupId: '',
  image: '',
  ...fields,
});

/** A streak as the room sends it: 1, 2 … n, and a closing event that says n again. */
export const streak = (n: number, fields: Partial<GiftEvent> = {}): GiftEvent[] => [
  ...Array.from({ length: n }, (_, i) => gift({ giftType: 1, ...fields, count: i + 1 })),
  gift({ giftType: 1, ...fields, count: n, repeatEnd: true }),
];

/**
 * A bad night: streaks of a few viewers across each other within ten minutes, with pauses of up to 40 s. Some steps
 * never arrive, and every closing event does so twice. In the order of their times, in ms.
 */
export function createIncompleteStreaks(streakCount: number): { giftCount: number; events: { at: number; gift: GiftEvent }[] } {
  const random = seededRandom(9);
  const events: { at: number; gift: GiftEvent }[] = [];
  let giftCount = 0;
  for (let n = 1; n <= streakCount; n++) {
    const total = random.integer(1, 30);
    const steps = streak(total, { groupId: String(n), sender: random.pick(['mia', 'leo', 'kim']) });
    const receivedEvents = steps.filter(({ repeatEnd }) => repeatEnd || random.next() > 0.2);
    let at = random.integer(0, 600_000);
    for (const event of [...receivedEvents, { ...steps.at(-1)!, msgId: `again ${n}` }]) {
      events.push({ at, gift: event });
      at += random.next() < 0.9 ? random.integer(20, 400) : random.integer(400, 40_000);
    }
    giftCount += total;
  }
  return { giftCount, events: events.toSorted((a, b) => a.at - b.at) };
}
