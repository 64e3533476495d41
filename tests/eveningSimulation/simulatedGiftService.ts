import type { Clock } from '../../src/main/clock.ts';
import type { IngestedGift } from '../../src/main/gifts/reports/unsentGiftsFile.ts';
import { asRecord } from '../../src/shared/fields.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { getStreamAndStreakId, getStreamId } from './simulatedTikTokRoom.ts';

/** Diamonds by account, stream and game. Example of a key: "mia mia-1 cube-meld". */
type DiamondTotals = Map<string, number>;

const addDiamonds = (totals: DiamondTotals, key: string, diamonds: number) => {
  if (diamonds !== 0) totals.set(key, (totals.get(key) ?? 0) + diamonds);
};

/** "mute": the service saves the gifts, but its reply is lost. */
export type ServiceState = 'up' | 'slow' | 'mute' | 'down' | 'deploying' | 'busy';
const HTTP_STATUS = { down: 503, deploying: 404, busy: 429 };
const DELAY_MS = { up: 0, slow: 4_000, mute: 15_000 };

/**
 * Simulates the web service that receives the launchers' gift reports. Like the real one, it counts each
 * message only once. It also compares the gifts that launchers have received with those that arrived in the
 * accounts.
 */
export function createSimulatedGiftService(clock: Clock) {
  const expectedDiamonds: DiamondTotals = new Map();
  const bookedDiamonds: DiamondTotals = new Map();
  /** The highest count that a launcher has received, by streak. */
  const countReceivedByStreak = new Map<string, number>();
  /** The number of gifts that have arrived in an account, by streak. */
  const countInAccountsByStreak = new Map<string, number>();
  const acceptedMessageIds = new Set<string>();
  const streamBySession = new Map<string, string>();
  /** Errors that the totals don't show, such as two streams with the same session id. */
  const sessionIdErrors = new Set<string>();
  let serviceState: ServiceState = 'up';

  return {
    setServiceState: (newState: ServiceState) => void (serviceState = newState),
    /**
     * Adds a gift that a launcher has received. Returns how many diamonds it added: a streak's count contains
     * the earlier gifts.
     */
    addGiftReceivedByLauncher({ msgId, count, coins }: GiftEvent, userId: string, gameId: string): number {
      const previousCount = countReceivedByStreak.get(getStreamAndStreakId(msgId)) ?? 0;
      countReceivedByStreak.set(getStreamAndStreakId(msgId), Math.max(previousCount, count));
      const diamonds = Math.max(0, count - previousCount) * coins;
      addDiamonds(expectedDiamonds, `${userId} ${getStreamId(msgId)} ${gameId}`, diamonds);
      return diamonds;
    },
    /** Simulates the web service. Returns the HTTP status. */
    async handleRequest(userId: string, path: string, body: unknown): Promise<number> {
      if (!path.endsWith('/ingest')) return 200;
      const { sessionId, gameId, events } = asRecord(body);
      const state = serviceState;
      if (state === 'down' || state === 'deploying' || state === 'busy') return HTTP_STATUS[state];
      for (const { msgId, count, coins } of events as IngestedGift[]) {
        if (acceptedMessageIds.has(msgId)) continue;
        acceptedMessageIds.add(msgId);
        countInAccountsByStreak.set(
          getStreamAndStreakId(msgId),
          (countInAccountsByStreak.get(getStreamAndStreakId(msgId)) ?? 0) + count,
        );
        addDiamonds(bookedDiamonds, `${userId} ${getStreamId(msgId)} ${String(gameId)}`, count * coins);
        const stream = `${userId} ${getStreamId(msgId)}`;
        const sessionStream = streamBySession.get(String(sessionId)) ?? stream;
        streamBySession.set(String(sessionId), sessionStream);
        if (sessionStream !== stream) sessionIdErrors.add(`one session for ${sessionStream} and ${stream}`);
      }
      await new Promise<void>((resolve) => void clock.after(DELAY_MS[state], resolve));
      if (state === 'mute') throw new Error('The answer was lost.');
      return 200;
    },
    /**
     * Compares the diamonds that the launchers have received with those in the accounts, and lists the
     * differences. Ignores differences of up to `maxLostDiamonds`: killed launchers may have lost so many.
     */
    listWrongTotals(maxLostDiamonds: number): string[] {
      const sumTotals = (totals: DiamondTotals) =>
        [...totals.values()].reduce((total, diamonds) => total + diamonds, 0);
      const isWithinRisk = (expected: number, actual: number) =>
        Math.abs(expected - actual) <= maxLostDiamonds;
      const wrongTotals = [...new Set([...expectedDiamonds.keys(), ...bookedDiamonds.keys()])].flatMap(
        (key) => {
          const [receivedSum, savedSum] = [expectedDiamonds.get(key) ?? 0, bookedDiamonds.get(key) ?? 0];
          return isWithinRisk(receivedSum, savedSum)
            ? []
            : [`${key}: received ${receivedSum}, booked ${savedSum}`];
        },
      );
      for (const [streak, count] of countInAccountsByStreak) {
        const receivedCount = countReceivedByStreak.get(streak) ?? 0;
        if (count > receivedCount)
          wrongTotals.push(`streak ${streak}: received ${receivedCount}, booked ${count}`);
      }
      const [totalReceived, totalSaved] = [sumTotals(expectedDiamonds), sumTotals(bookedDiamonds)];
      if (!isWithinRisk(totalReceived, totalSaved))
        wrongTotals.push(`received ${totalReceived} in all, booked ${totalSaved}`);
      return [...sessionIdErrors, ...wrongTotals];
    },
  };
}

export type SimulatedGiftService = ReturnType<typeof createSimulatedGiftService>;
