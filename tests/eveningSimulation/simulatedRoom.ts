import type { Random } from '../../local/room/random.ts';
import type { Clock } from '../../src/main/clock.ts';

/** TikTok begins every connection with so many of the last gifts. */
const REPEATED = 10;
/** So long after the last tap a streak closes. */
const CLOSE_MS = 2_500;

/** A streamer's room: its gifts come whether or not anybody hears them. */
export interface EveningRoom {
  readonly username: string;
  /** Another one for each of her streams. */
  readonly id: string;
  /** The last gifts, as a new connection gets them. */
  last(): unknown[];
  onGift(hear: (record: unknown) => void): () => void;
  /** She ends the stream, unheard, and begins the next one. */
  goLiveAgain(): void;
}

/** Every message's id begins with the stream and the streak that it belongs to. */
export const streamOf = (msgId: string) => msgId.split('/')[0] ?? '';
export const streakOf = (msgId: string) => msgId.split('/', 2).join('/');

/** Streaks of several viewers across each other, with pauses, and gifts that come alone. */
export function openEveningRoom(
  username: string,
  lastsMs: number,
  random: Random,
  clock: Clock,
  /** No streak pauses for so long that it is taken for over. */
  isQuick = false,
): EveningRoom {
  let stream = 1;
  let messages = 0;
  let last: unknown[] = [];
  const listeners = new Set<(record: unknown) => void>();

  const send = (sender: string, streak: string, coins: number, count: number, closes?: boolean) => {
    const record = {
      common: { msgId: `${username}-${stream}/${streak}/${++messages}` },
      giftId: String(5_000 + coins),
      groupId: streak,
      repeatCount: count,
      repeatEnd: closes ? 1 : 0,
      gift: { name: 'Rose', type: closes === undefined ? 0 : 1, diamondCount: coins },
      user: { displayId: sender },
    };
    last = [...last.slice(1 - REPEATED), record];
    for (const hear of listeners) hear(record);
  };

  const sendStreak = () => {
    // No two rooms have the same name for a streak.
    const [sender, streak] = [random.pick(['leo', 'kim', 'ana']), `${username} ${++messages}`];
    const [coins, own] = [random.pick([1, 5, 99]), stream];
    let count = 0;
    const tap = (left: number) => {
      if (stream !== own) return;
      count += left > 0 ? random.whole(1, 9) : 0;
      send(sender, streak, coins, count, left === 0);
      const pause =
        random.next() < 0.8 ? random.whole(200, 3_000) : random.whole(3_000, isQuick ? 10_000 : 40_000);
      if (left > 0) clock.after(left === 1 ? CLOSE_MS : pause, () => tap(left - 1));
    };
    tap(random.whole(1, 12));
  };
  for (let at = 0; at < lastsMs; at += random.whole(2_000, 20_000)) {
    clock.after(at, random.next() < 0.7 ? sendStreak : () => send('ana', String(++messages), 500, 1));
  }

  return {
    username,
    get id() {
      return `${username}-${stream}`;
    },
    last: () => last,
    onGift(hear) {
      listeners.add(hear);
      return () => void listeners.delete(hear);
    },
    goLiveAgain() {
      stream += 1;
      last = [];
    },
  };
}
