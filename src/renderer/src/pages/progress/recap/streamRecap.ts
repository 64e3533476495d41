import { getWallet, loadWallet } from '../../../data/account/wallet.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { livePresence } from '../../../data/launcher/livePresence.ts';
import { loadLeague } from '../../../data/progress/league.ts';
import { currentStreak, loadStreak, type StreakRecord } from '../../../data/progress/streak.ts';

/** What one stream has brought. */
export interface StreakRecap {
  minutes: number;
  /** The streak when the stream began, and now; null where it isn't known. */
  before: StreakRecord | null;
  after: StreakRecord | null;
  /** Null when nobody could say. */
  tokens: number | null;
}

interface Baseline {
  streak: StreakRecord | null;
  balance: number | null;
}

/** A shorter one was a try. */
const LEAST_MINUTES = 5;
/** Until then the web service has counted the last minute. */
const PATIENCE_MS = 4_000;

const recap = createStore<StreakRecap | null>(null);
export const useRecap = () => useStore(recap);
export const getRecap = recap.get;
export const closeRecap = () => recap.set(null);

/** Compares what the account has before and after each stream. */
export function followStreams(): () => void {
  let baseline: Baseline = { streak: null, balance: null };
  /** The stream that is still to be told of. */
  let ended: { minutes: number; baseline: Baseline } | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Only what has been loaded just now counts: an old record knows nothing of this stream. */
  async function load(): Promise<Baseline> {
    const [hasStreak, hasWallet] = await Promise.all([loadStreak(true), loadWallet(true), loadLeague(true)]);
    return {
      streak: hasStreak ? currentStreak() : null,
      balance: hasWallet ? (getWallet()?.balance ?? null) : null,
    };
  }

  async function hasBegun() {
    clearTimeout(timer);
    baseline = { streak: null, balance: null };
    const { balance } = await load();
    // Whatever is known of earlier today and this week keeps the recap from celebrating it again.
    baseline = { streak: currentStreak(), balance };
  }

  async function tell() {
    const told = ended;
    if (!told) return;
    const now = await load();
    // Another stream has begun meanwhile, or somebody else has signed in.
    if (ended !== told || livePresence.get().live) return;
    ended = null;
    const { minutes, baseline: before } = told;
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
    if (live) return void hasBegun();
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
