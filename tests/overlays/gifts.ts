import { createSeededRandom } from '../../local/room/random.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';

let lastMessageNumber = 0;

/**
 * Lets the message ids start from 1 again. Widgets derive their random numbers from these ids. So a test file
 * gets the same results in each run, no matter which files have run before it.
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
 * Creates the events of a streak as TikTok sends them: with the counts 1, 2 … `giftCount`, and a closing
 * event that repeats the last count.
 */
export const streak = (giftCount: number, fields: Partial<GiftEvent> = {}): GiftEvent[] => [
  ...Array.from({ length: giftCount }, (_, i) => gift({ giftType: 1, ...fields, count: i + 1 })),
  gift({ giftType: 1, ...fields, count: giftCount, repeatEnd: true }),
];

/**
 * Creates the events of a stream with a bad connection, in the order of their times (`timeMs`). The
 * streaks of three viewers overlap, and have pauses of up to 40 s. A fifth of the events is missing, and
 * every closing event comes twice. `giftCount` is the number of gifts that the viewers have really sent.
 */
export function createStreaksWithMissingEvents(streakCount: number): {
  giftCount: number;
  events: { timeMs: number; gift: GiftEvent }[];
} {
  const random = createSeededRandom(9);
  const events: { timeMs: number; gift: GiftEvent }[] = [];
  let giftCount = 0;
  for (let streakNumber = 1; streakNumber <= streakCount; streakNumber++) {
    const streakLength = random.integer(1, 30);
    const allEvents = streak(streakLength, {
      groupId: String(streakNumber),
      sender: random.pick(['mia', 'leo', 'kim']),
    });
    const receivedEvents = allEvents.filter(({ repeatEnd }) => repeatEnd || random.next() > 0.2);
    let timeMs = random.integer(0, 600_000);
    for (const event of [...receivedEvents, { ...allEvents.at(-1)!, msgId: `again ${streakNumber}` }]) {
      events.push({ timeMs, gift: event });
      timeMs += random.next() < 0.9 ? random.integer(20, 400) : random.integer(400, 40_000);
    }
    giftCount += streakLength;
  }
  return { giftCount, events: events.toSorted((a, b) => a.timeMs - b.timeMs) };
}
