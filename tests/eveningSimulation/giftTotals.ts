import type { Clock } from '../../src/main/clock.ts';
import type { IngestedGift } from '../../src/main/gifts/reports/unsentFile.ts';
import { fieldsOf } from '../../src/shared/fields.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { streakOf, streamOf } from './eveningRoom.ts';

/** Diamonds by account, stream and game. */
type Totals = Map<string, number>;

const add = (totals: Totals, where: string, diamonds: number) => {
  if (diamonds !== 0) totals.set(where, (totals.get(where) ?? 0) + diamonds);
};

/** A mute service takes the gifts, but its answer is lost. */
export type ServiceMood = 'up' | 'slow' | 'mute' | 'down' | 'deploying' | 'busy';
const STATUS = { down: 503, deploying: 404, busy: 429 };
const WAIT_MS = { up: 0, slow: 4_000, mute: 15_000 };

/**
 * What launchers heard of gifts, and what the account has of it in the end. The service adds up as the real one does: a
 * message counts once, however often it arrives.
 */
export function createGiftBooks(clock: Clock) {
  const heard: Totals = new Map();
  const booked: Totals = new Map();
  /** How far each streak was heard. */
  const counts = new Map<string, number>();
  /** How much of each streak the service has taken. */
  const takenCounts = new Map<string, number>();
  const taken = new Set<string>();
  const sessions = new Map<string, string>();
  /** What no sum shows: two streams in one session. */
  const faults = new Set<string>();
  let mood: ServiceMood = 'up';

  return {
    setMood: (next: ServiceMood) => void (mood = next),
    /** A launcher has passed this gift on. Answers what it added. */
    hear({ msgId, count, coins }: GiftEvent, userId: string, gameId: string): number {
      const before = counts.get(streakOf(msgId)) ?? 0;
      counts.set(streakOf(msgId), Math.max(before, count));
      const diamonds = Math.max(0, count - before) * coins;
      add(heard, `${userId} ${streamOf(msgId)} ${gameId}`, diamonds);
      return diamonds;
    },
    /** The web service, for a launcher that is signed in as this user. */
    async answer(userId: string, path: string, body: unknown): Promise<number> {
      if (!path.endsWith('/ingest')) return 200;
      const { sessionId, gameId, events } = fieldsOf(body);
      const now = mood;
      if (now === 'down' || now === 'deploying' || now === 'busy') return STATUS[now];
      for (const { msgId, count, coins } of events as IngestedGift[]) {
        if (taken.has(msgId)) continue;
        taken.add(msgId);
        takenCounts.set(streakOf(msgId), (takenCounts.get(streakOf(msgId)) ?? 0) + count);
        add(booked, `${userId} ${streamOf(msgId)} ${String(gameId)}`, count * coins);
        const owner = `${userId} ${streamOf(msgId)}`;
        const known = sessions.get(String(sessionId)) ?? owner;
        sessions.set(String(sessionId), known);
        if (known !== owner) faults.add(`one session for ${known} and ${owner}`);
      }
      await new Promise<void>((next) => void clock.after(WAIT_MS[now], next));
      if (now === 'mute') throw new Error('The answer was lost.');
      return 200;
    },
    /** Where the account differs from what was heard by more than killed launchers may have taken along. */
    differences(atRisk: number): string[] {
      const sum = (totals: Totals) => [...totals.values()].reduce((all, diamonds) => all + diamonds, 0);
      const isNear = (before: number, after: number) => Math.abs(before - after) <= atRisk;
      const found = [...new Set([...heard.keys(), ...booked.keys()])].flatMap((where) => {
        const [before, after] = [heard.get(where) ?? 0, booked.get(where) ?? 0];
        return isNear(before, after) ? [] : [`${where}: heard ${before}, booked ${after}`];
      });
      for (const [streak, count] of takenCounts) {
        const all = counts.get(streak) ?? 0;
        if (count > all) found.push(`streak ${streak}: heard ${all}, booked ${count}`);
      }
      const [before, after] = [sum(heard), sum(booked)];
      if (!isNear(before, after)) found.push(`heard ${before} in all, booked ${after}`);
      return [...faults, ...found];
    },
  };
}

export type GiftBooks = ReturnType<typeof createGiftBooks>;
