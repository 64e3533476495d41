import { getStreamer } from '../../../data/account/accountSession.ts';
import { getWallet, loadWallet } from '../../../data/account/wallet.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { livePresence } from '../../../data/launcher/livePresence.ts';
import { loadLeague } from '../../../data/progress/league.ts';
import { currentStreak, loadStreak, type StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import {
  type AccountProgress,
  saveProgressAtStreamStart,
  readProgressAtStreamStart,
} from './progressAtStreamStart.ts';

/** The recap that the streamer sees after a stream: its length, the streak and the earned tokens. */
export interface StreakRecap {
  minutes: number;
  /** The streak at the start and at the end of the stream. Null if it couldn't be loaded. */
  before: StreakRecord | null;
  after: StreakRecord | null;
  /** The earned tokens. Null if the balance couldn't be loaded. */
  tokens: number | null;
}

/** The length from which a stream gets a recap. Shorter streams are only tests. */
const MIN_MINUTES = 5;
/** How long the web service needs to count the last minute of a stream, in ms. */
const COUNTING_DELAY_MS = 4_000;

/** A stream that has ended and still needs a recap. */
interface EndedStream {
  minutes: number;
  progressAtStart: AccountProgress;
}

const recap = createStore<StreakRecap | null>(null);
export const useRecap = () => useStore(recap);
export const getRecap = recap.get;
export const closeRecap = () => recap.set(null);

/**
 * Creates a recap after each stream, by comparing the account's data before and after the stream. Returns a
 * function that ends this.
 */
export function showRecapAfterEachStream(): () => void {
  let progressAtStart: AccountProgress = { streak: null, balance: null };
  /** The last stream whose recap hasn't been created yet. */
  let endedStream: EndedStream | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /**
   * Loads the account's current data. A value that can't be loaded is null: an older one wouldn't include
   * this stream.
   */
  async function loadAccountData(): Promise<AccountProgress> {
    const [hasStreak, hasWallet] = await Promise.all([loadStreak(true), loadWallet(true), loadLeague(true)]);
    return {
      streak: hasStreak ? currentStreak() : null,
      balance: hasWallet ? (getWallet()?.balance ?? null) : null,
    };
  }

  async function handleStreamStart(startedAt: number) {
    clearTimeout(timer);
    const { userId } = getStreamer();
    const savedProgress = readProgressAtStreamStart(userId, startedAt);
    progressAtStart = savedProgress ?? { streak: null, balance: null };
    if (savedProgress) return;
    const { balance } = await loadAccountData();
    // If the current streak couldn't be loaded, `currentStreak` returns the last known one. That is better
    // than none: without a streak to compare with, the recap would celebrate again what an earlier stream has
    // reached.
    progressAtStart = { streak: currentStreak(), balance };
    saveProgressAtStreamStart(userId, startedAt, progressAtStart);
  }

  async function createRecap() {
    const stream = endedStream;
    if (!stream) return;
    const progressAtEnd = await loadAccountData();
    // Stop if another stream has begun meanwhile, or if another account has signed in.
    if (endedStream !== stream || livePresence.get().live) return;
    endedStream = null;
    const { minutes, progressAtStart: startProgress } = stream;
    recap.set({
      minutes,
      before: startProgress.streak,
      after: progressAtEnd.streak,
      tokens:
        progressAtEnd.balance === null || startProgress.balance === null
          ? null
          : Math.max(0, progressAtEnd.balance - startProgress.balance),
    });
  }

  const handlePresence = () => {
    const { live, startedAt, endedAt } = livePresence.get();
    if (live) return void handleStreamStart(startedAt);
    const minutes = startedAt && endedAt ? Math.round((endedAt - startedAt) / 60_000) : 0;
    if (minutes >= MIN_MINUTES) endedStream = { minutes, progressAtStart };
    clearTimeout(timer);
    timer = setTimeout(() => void createRecap(), COUNTING_DELAY_MS);
  };
  const stop = livePresence.subscribe(handlePresence);
  return () => {
    stop();
    clearTimeout(timer);
    endedStream = null;
    recap.set(null);
  };
}
