import { createSeededRandom } from '../../local/room/random.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';

let lastMessageNumber = 0;

/**
 * Lets the message ids start from 1 again. Widgets derive their random numbers from these ids. So in each
 * run, a test file gets the same results, no matter which files have run before it.
 */
export const resetMessageIds = (): void => void (lastMessageNumber = 0);

/**
 * Creates the event of a gift: a rose from the viewer kayla, unless `fields` say otherwise. Each event has
 * its own message id.
 */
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

/**
 * Creates the events of a streak of `n` gifts, as TikTok sends them: with the counts 1, 2 … n, and a closing
 * event that repeats n.
 */
export const streak = (n: number, fields: Partial<GiftEvent> = {}): GiftEvent[] => [
  ...Array.from({ length: n }, (_, i) => gift({ giftType: 1, ...fields, count: i + 1 })),
  gift({ giftType: 1, ...fields, count: n, repeatEnd: true }),
];

/**
 * Creates the events of a stream with a bad connection, in the order of their times (`at`, in ms). The
 * streaks of three viewers overlap, and have pauses of up to 40 s. A fifth of the events is missing, and
 * every closing event comes twice. `giftCount` is the number of gifts that the viewers have really sent.
 */
export function createIncompleteStreaks(streakCount: number): {
  giftCount: number;
  events: { at: number; gift: GiftEvent }[];
} {
  const random = createSeededRandom(9);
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
