import { getStreamer } from '../../../data/account/accountSession.ts';
import { getWallet, loadWallet } from '../../../data/account/wallet.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { livePresence } from '../../../data/launcher/livePresence.ts';
import { loadLeague } from '../../../data/progress/league.ts';
import { currentStreak, loadStreak, type StreakRecord } from '../../../data/progress/streak.ts';
import { type Baseline, keepBaseline, keptBaseline } from './streamBaseline.ts';

/** What the streamer reads after a stream: its length, the streak and the earned tokens. */
export interface StreakRecap {
  minutes: number;
  /** The streak at the start and at the end of the stream. Null if it couldn't be loaded. */
  before: StreakRecord | null;
  after: StreakRecord | null;
  /** The earned tokens. Null if the balance couldn't be loaded. */
  tokens: number | null;
}

/** Shorter streams are tests and get no recap. */
const LEAST_MINUTES = 5;
/** How long the web service needs to count the last minute of a stream, in ms. */
const PATIENCE_MS = 4_000;

/** A stream that has ended and still needs a recap. */
interface Ended {
  minutes: number;
  baseline: Baseline;
}

const recap = createStore<StreakRecap | null>(null);
export const useRecap = () => useStore(recap);
export const getRecap = recap.get;
export const closeRecap = () => recap.set(null);

/**
 * Creates the recap of each stream, by comparing the account's data before and after it. Returns a function
 * that ends this.
 */
export function followStreams(): () => void {
  let baseline: Baseline = { streak: null, balance: null };
  /** The last stream whose recap hasn't been created yet. */
  let ended: Ended | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /**
   * Loads the account's current data. Returns null instead of older data, because that doesn't include this
   * stream.
   */
  async function load(): Promise<Baseline> {
    const [hasStreak, hasWallet] = await Promise.all([loadStreak(true), loadWallet(true), loadLeague(true)]);
    return {
      streak: hasStreak ? currentStreak() : null,
      balance: hasWallet ? (getWallet()?.balance ?? null) : null,
    };
  }

  async function hasBegun(startedAt: number) {
    clearTimeout(timer);
    const { userId } = getStreamer();
    const kept = keptBaseline(userId, startedAt);
    baseline = kept ?? { streak: null, balance: null };
    if (kept) return;
    const { balance } = await load();
    // If the current streak couldn't be loaded, an older one is better than none: without it, the recap would
    // celebrate again what an earlier stream has reached.
    baseline = { streak: currentStreak(), balance };
    keepBaseline(userId, startedAt, baseline);
  }

  async function tell() {
    const next = ended;
    if (!next) return;
    const now = await load();
    // Another stream has begun meanwhile, or another account has signed in.
    if (ended !== next || livePresence.get().live) return;
    ended = null;
    const { minutes, baseline: before } = next;
    recap.set({
      minutes,
      before: before.streak,
      after: now.streak,
      tokens:
        now.balance === null || before.balance === null ? null : Math.max(0, now.balance - before.balance),
    });
  }

  const follow = () => {
    const { live, startedAt, endedAt } = livePresence.get();
    if (live) return void hasBegun(startedAt);
    const minutes = startedAt && endedAt ? Math.round((endedAt - startedAt) / 60_000) : 0;
    if (minutes >= LEAST_MINUTES) ended = { minutes, baseline };
    clearTimeout(timer);
    timer = setTimeout(() => void tell(), PATIENCE_MS);
  };
  const stop = livePresence.subscribe(follow);
  return () => {
    stop();
    clearTimeout(timer);
    ended = null;
    recap.set(null);
  };
}
