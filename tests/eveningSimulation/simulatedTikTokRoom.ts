import type { Random } from '../../local/room/random.ts';
import type { Clock } from '../../src/main/clock.ts';

/** How many of the latest gifts TikTok repeats to each new connection. */
const REPEATED_GIFT_COUNT = 10;
/** How long after the last tap TikTok closes a streak. */
const STREAK_END_MS = 2_500;

/** A TikTok LIVE room. Its viewers send gifts whether a launcher is connected or not. */
export interface SimulatedTikTokRoom {
  readonly username: string;
  /** The room's id. It changes with each stream. */
  readonly id: string;
  /** The latest gifts, which TikTok repeats to a new connection. */
  getLatestGifts(): unknown[];
  onGift(handleGift: (record: unknown) => void): () => void;
  /** Ends the stream and starts the next one, without an event for the end. */
  startNextStream(): void;
}

/** A message id contains the stream and the streak: "mia-1/mia 12/13". */
export const getStreamId = (msgId: string) => msgId.split('/')[0] ?? '';
export const getStreamAndStreakId = (msgId: string) => msgId.split('/', 2).join('/');

/**
 * Creates a room whose viewers send gifts for `giftPeriodMs`: single ones, and streaks that overlap and
 * pause.
 */
export function createSimulatedTikTokRoom(
  username: string,
  giftPeriodMs: number,
  random: Random,
  clock: Clock,
  /** Whether pauses are so short that launchers never consider a streak finished. */
  hasShortPauses = false,
): SimulatedTikTokRoom {
  let streamNumber = 1;
  let messageCount = 0;
  let latestGifts: unknown[] = [];
  const giftHandlers = new Set<(record: unknown) => void>();

  const sendGift = (sender: string, streakId: string, coins: number, count: number, isClosing?: boolean) => {
    const record = {
      common: { msgId: `${username}-${streamNumber}/${streakId}/${++messageCount}` },
      giftId: String(5_000 + coins),
      groupId: streakId,
      repeatCount: count,
      repeatEnd: isClosing ? 1 : 0,
      gift: { name: 'Rose', type: isClosing === undefined ? 0 : 1, diamondCount: coins },
      user: { displayId: sender },
    };
    latestGifts = [...latestGifts.slice(1 - REPEATED_GIFT_COUNT), record];
    for (const handleGift of giftHandlers) handleGift(record);
  };

  const sendStreak = () => {
    // The streak's id contains the user name, so that streaks of different rooms have different ids.
    const [sender, streakId] = [random.pick(['leo', 'kim', 'ana']), `${username} ${++messageCount}`];
    const [coins, streakStreamNumber] = [random.pick([1, 5, 99]), streamNumber];
    let count = 0;
    const sendTap = (remainingTaps: number) => {
      if (streamNumber !== streakStreamNumber) return;
      count += remainingTaps > 0 ? random.integer(1, 9) : 0;
      sendGift(sender, streakId, coins, count, remainingTaps === 0);
      const pause =
        random.next() < 0.8
          ? random.integer(200, 3_000)
          : random.integer(3_000, hasShortPauses ? 10_000 : 40_000);
      if (remainingTaps > 0)
        clock.after(remainingTaps === 1 ? STREAK_END_MS : pause, () => sendTap(remainingTaps - 1));
    };
    sendTap(random.integer(1, 12));
  };
  for (let streakStartMs = 0; streakStartMs < giftPeriodMs; streakStartMs += random.integer(2_000, 20_000)) {
    clock.after(
      streakStartMs,
      random.next() < 0.7 ? sendStreak : () => sendGift('ana', String(++messageCount), 500, 1),
    );
  }

  return {
    username,
    get id() {
      return `${username}-${streamNumber}`;
    },
    getLatestGifts: () => latestGifts,
    onGift(handleGift) {
      giftHandlers.add(handleGift);
      return () => void giftHandlers.delete(handleGift);
    },
    startNextStream() {
      streamNumber += 1;
      latestGifts = [];
    },
  };
}
