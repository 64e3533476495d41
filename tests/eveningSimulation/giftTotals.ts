import type { Clock } from '../../src/main/clock.ts';
import type { IngestedGift } from '../../src/main/gifts/reports/unsentFile.ts';
import { asRecord } from '../../src/shared/fields.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { getStreakId, getStreamId } from './simulatedRoom.ts';

/** Diamonds by account, stream and game, such as "mia mia-1 cube-meld". */
type DiamondTotals = Map<string, number>;

const addDiamonds = (totals: DiamondTotals, key: string, diamonds: number) => {
  if (diamonds !== 0) totals.set(key, (totals.get(key) ?? 0) + diamonds);
};

/** "mute": the service saves the gifts, but its reply is lost. */
export type ServiceState = 'up' | 'slow' | 'mute' | 'down' | 'deploying' | 'busy';
const HTTP_STATUS = { down: 503, deploying: 404, busy: 429 };
const DELAY_MS = { up: 0, slow: 4_000, mute: 15_000 };

/**
 * Compares the gifts that launchers have received with those that arrived in the accounts. It also simulates
 * the web service that receives the launchers' reports. Like the real one, it counts each message only once.
 */
export function createGiftTotals(clock: Clock) {
  const receivedTotals: DiamondTotals = new Map();
  const accountTotals: DiamondTotals = new Map();
  /** By streak: the highest count that a launcher has received. */
  const receivedCounts = new Map<string, number>();
  /** By streak: the gifts that have arrived in an account. */
  const accountCounts = new Map<string, number>();
  const acceptedMessageIds = new Set<string>();
  const streamBySession = new Map<string, string>();
  /** Errors that the totals don't show, such as two streams with the same session id. */
  const sessionErrors = new Set<string>();
  let serviceState: ServiceState = 'up';

  return {
    setServiceState: (newState: ServiceState) => void (serviceState = newState),
    /**
     * Adds a gift that a launcher has received. Returns how many diamonds it added: a streak's count contains
     * the earlier gifts.
     */
    addReceivedGift({ msgId, count, coins }: GiftEvent, userId: string, gameId: string): number {
      const previousCount = receivedCounts.get(getStreakId(msgId)) ?? 0;
      receivedCounts.set(getStreakId(msgId), Math.max(previousCount, count));
      const diamonds = Math.max(0, count - previousCount) * coins;
      addDiamonds(receivedTotals, `${userId} ${getStreamId(msgId)} ${gameId}`, diamonds);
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
        accountCounts.set(getStreakId(msgId), (accountCounts.get(getStreakId(msgId)) ?? 0) + count);
        addDiamonds(accountTotals, `${userId} ${getStreamId(msgId)} ${String(gameId)}`, count * coins);
        const owner = `${userId} ${getStreamId(msgId)}`;
        const knownOwner = streamBySession.get(String(sessionId)) ?? owner;
        streamBySession.set(String(sessionId), knownOwner);
        if (knownOwner !== owner) sessionErrors.add(`one session for ${knownOwner} and ${owner}`);
      }
      await new Promise<void>((resolve) => void clock.after(DELAY_MS[state], resolve));
      if (state === 'mute') throw new Error('The answer was lost.');
      return 200;
    },
    /**
     * Lists the differences between the received gifts and the accounts. `atRisk` is the number of diamonds
     * that killed launchers may have lost.
     */
    listDifferences(atRisk: number): string[] {
      const sumTotals = (totals: DiamondTotals) =>
        [...totals.values()].reduce((total, diamonds) => total + diamonds, 0);
      const isWithinRisk = (expected: number, actual: number) => Math.abs(expected - actual) <= atRisk;
      const differences = [...new Set([...receivedTotals.keys(), ...accountTotals.keys()])].flatMap((key) => {
        const [received, booked] = [receivedTotals.get(key) ?? 0, accountTotals.get(key) ?? 0];
        return isWithinRisk(received, booked) ? [] : [`${key}: received ${received}, booked ${booked}`];
      });
      for (const [streak, count] of accountCounts) {
        const receivedCount = receivedCounts.get(streak) ?? 0;
        if (count > receivedCount)
          differences.push(`streak ${streak}: received ${receivedCount}, booked ${count}`);
      }
      const [received, booked] = [sumTotals(receivedTotals), sumTotals(accountTotals)];
      if (!isWithinRisk(received, booked)) differences.push(`received ${received} in all, booked ${booked}`);
      return [...sessionErrors, ...differences];
    },
  };
}

export type GiftTotals = ReturnType<typeof createGiftTotals>;
