// Takes over the unsent gifts of launchers that have ended.
//
// Several launchers may run on one computer, and all of them save their unsent gifts in the same file. When a
// launcher ends or is killed, another one finds its gifts in the file and sends them.
//
// Streaks are harder. A streak is one gift that a viewer sends repeatedly, and it is sent as one record. If
// two launchers are in the same TikTok room, both count the same streak, but only one may send it. Example:
// 1. Launchers A and B are in the same room. A has counted 30 roses of a streak. B was offline for a moment
//    and has counted 28.
// 2. A is killed. B waits for 10 s, until all counts are in the file. Then it compares them.
// 3. A has the higher count, so B sends the 30 roses in its place. If B had counted 30 as well, it would only
//    send its own streak.

import { type UnknownRecord, asText } from '../../../shared/fields.ts';
import type { GameStore } from '../../stores/stores.ts';
import {
  LAST_USER_ENTRY_ID,
  type CountedStreak,
  MAX_ENTRY_AGE_MS,
  type GiftOrigin,
  type IngestedGift,
  type LauncherProcess,
  BATCH_SIZE,
  type UnsentFileEntry,
  type UnsentBatch,
} from './unsentFile.ts';

/**
 * After a launcher has ended, its streak counts are compared only after this time, in ms. By then, every
 * other launcher in the same room has saved its own counts.
 */
const COMPARE_DELAY_MS = 10_000;
/**
 * A streak can continue only for this long after its launcher has ended, in ms. A later gift begins a new
 * streak.
 */
const MAX_STREAK_PAUSE_MS = 600_000;

/** What this launcher has taken over from ended launchers. */
export interface TakenOverGifts {
  /** Gifts that this launcher has to send now. */
  batches: UnsentBatch[];
  /** Streaks that may still continue, with the count that each had reached. */
  openStreaks: CountedStreak[];
  /** Those of the `openStreaks` whose gifts so far have been sent, or are in `batches`. */
  sentStreaks: CountedStreak[];
  /** The user who was signed in last, in any launcher. */
  userId: string | null;
}

/** A streak that an ended launcher had counted. */
interface FoundStreak extends CountedStreak {
  from: GiftOrigin | null;
  /** The streak is too old to continue. */
  hasExpired: boolean;
  /**
   * Another launcher in the same room sends this streak, because it has counted at least as many of its
   * gifts. Also true as long as the counts can't be compared.
   */
  isSentByOtherLauncher: boolean;
}

/**
 * Returns the id of the launcher that has written an entry: "7421-3fa9c2d1" for the entry "7421-3fa9c2d1-12".
 */
const launcherIdOf = (id: string) => id.slice(0, id.lastIndexOf('-'));

interface GiftWithOrigin {
  from: GiftOrigin;
  gift: IngestedGift;
}

/**
 * Groups gifts into batches of up to 500. Each batch contains gifts of one stream and one game. The order of
 * the gifts stays the same.
 */
function groupIntoBatches(gifts: GiftWithOrigin[]): UnsentBatch[] {
  const batches: UnsentBatch[] = [];
  for (const { from, gift } of gifts) {
    const lastBatch = batches.at(-1);
    const isSameOrigin = lastBatch?.from.id === from.id && lastBatch.from.gameId === from.gameId;
    if (lastBatch && isSameOrigin && lastBatch.gifts.length < BATCH_SIZE) lastBatch.gifts.push(gift);
    else batches.push({ from, gifts: [gift] });
  }
  return batches;
}

/** Finds the entries of ended launchers in the file of unsent gifts, and takes them over. */
export function createGiftTakeover(
  store: Pick<GameStore<UnsentFileEntry>, 'get' | 'set' | 'remove' | 'file'>,
  /** The beginning of this launcher's entry ids, e.g. "7421-3fa9c2d1": its process id and a random part. */
  ownLauncherId: string,
  { pid, isRunning, wallTime }: LauncherProcess,
) {
  const isFromOtherLauncher = (id: string) => /^\d+-/.test(id) && !id.startsWith(ownLauncherId);
  /**
   * Whether the launcher that has written this entry has ended. If the entry contains this launcher's process
   * id but another random part, an earlier launcher has written it: operating systems reuse process ids.
   */
  const hasLauncherEnded = (id: string) => {
    if (!isFromOtherLauncher(id)) return false;
    const ownerPid = parseInt(id, 10);
    return ownerPid === pid || !isRunning(ownerPid) || wallTime() - store.get(id).savedAt >= MAX_ENTRY_AGE_MS;
  };
  /**
   * For each streak of an account, finds the launcher with the highest count. This launcher's own counts take
   * part, too. The launcher with the highest count sends the streak.
   */
  const findHighestCounts = (content: UnknownRecord) => {
    const highestCounts = new Map<string, { count: number; launcher: string }>();
    for (const id of Object.keys(content)) {
      const { from, streaks } = store.get(id);
      if (!from) continue;
      for (const { streak, count, gift } of streaks) {
        const highestCount = highestCounts.get(`${from.userId} ${streak}`)?.count ?? 0;
        // If two counts are equal, prefer a launcher that still runs, or that has already sent the whole
        // streak (no `gift`).
        const isHigher = count > highestCount || (count === highestCount && (!gift || !hasLauncherEnded(id)));
        if (isHigher) highestCounts.set(`${from.userId} ${streak}`, { count, launcher: launcherIdOf(id) });
      }
    }
    return highestCounts;
  };
  /**
   * The ids of the entries that this launcher has already taken over. They stay in the file for a while,
   * because a later launcher may need their counts.
   */
  const takenOverIds = new Set<string>();
  /**
   * Returns the rooms in which other running launchers count gifts, as TikTok names of the streamers. Ignores
   * entries with unsent gifts: a launcher may have taken them over from another room.
   */
  const findRoomsOfOtherLaunchers = (content: UnknownRecord) => {
    const otherIds = Object.keys(content).filter((id) => isFromOtherLauncher(id) && !hasLauncherEnded(id));
    const entriesWithoutGifts = otherIds.map((id) => store.get(id)).filter(({ gifts }) => gifts.length === 0);
    return new Set(entriesWithoutGifts.map(({ from }) => from?.username));
  };
  /**
   * Returns the ended launchers whose counts can't be compared yet. Another launcher in the same room still
   * runs, and may not have saved its latest counts.
   */
  const findLaunchersToCompareLater = (content: UnknownRecord, endedIds: string[]) => {
    const roomsOfOthers = findRoomsOfOtherLaunchers(content);
    const idsToCompareLater = endedIds.filter((id) => {
      const { from, savedAt } = store.get(id);
      return from && roomsOfOthers.has(from.username) && Math.abs(wallTime() - savedAt) < COMPARE_DELAY_MS;
    });
    return new Set(idsToCompareLater.map(launcherIdOf));
  };

  return {
    /** Whether another running launcher counts gifts in the same room. */
    isRoomShared: ({ username }: GiftOrigin) =>
      findRoomsOfOtherLaunchers(store.file.readLatest()).has(username),
    /**
     * Takes over the gifts and streaks of all ended launchers. If two launchers do this at the same time,
     * both send the same gifts. The account recognises these gifts by their message ids, and counts them
     * once.
     *
     * `retryAfterMs`: call this again after this time, because some counts can't be compared yet. 0 if all
     * have been compared.
     */
    takeOver(): TakenOverGifts & { retryAfterMs: number } {
      const content = store.file.readLatest();
      const endedIds = Object.keys(content).filter(hasLauncherEnded);
      const hasNewEntries = endedIds.some((id) => !takenOverIds.has(id));
      const highestCounts: ReturnType<typeof findHighestCounts> = hasNewEntries
        ? findHighestCounts(content)
        : new Map();
      const launchersToCompareLater = findLaunchersToCompareLater(content, endedIds);
      const foundBatches: UnsentBatch[] = [];
      /**
       * The streaks, by launcher and streak id. Later entries of the file replace earlier ones, so the latest
       * count remains.
       */
      const foundStreaks = new Map<string, FoundStreak>();
      for (const id of endedIds) {
        const { from, gifts, streaks, savedAt } = store.get(id);
        const hasExpired = wallTime() - savedAt >= MAX_STREAK_PAUSE_MS;
        if (takenOverIds.has(id)) {
          if (hasExpired) store.remove(id);
          continue;
        }
        const launcherId = launcherIdOf(id);
        const isComparedLater = launchersToCompareLater.has(launcherId);
        const entryStreaks = streaks.map((entry) => {
          const hasHighestCount =
            from && highestCounts.get(`${from.userId} ${entry.streak}`)?.launcher === launcherId;
          const isSentHere = !from || !entry.gift || (hasHighestCount && !isComparedLater);
          return { ...entry, from, hasExpired, isSentByOtherLauncher: !isSentHere };
        });
        for (const entry of entryStreaks) foundStreaks.set(`${launcherId} ${entry.streak}`, entry);
        if (isComparedLater && entryStreaks.length > 0) continue;
        takenOverIds.add(id);
        if (from && gifts.length > 0) foundBatches.push({ from, gifts });
        // Keep the counts in the file. This launcher may never connect to the stream, and then the next one
        // needs them.
        const remainingCounts = entryStreaks
          .filter(({ isSentByOtherLauncher }) => !isSentByOtherLauncher)
          .map(({ streak, count, wasSilent }) => ({ streak, count, wasSilent, gift: null }));
        if (hasExpired || remainingCounts.length === 0) store.remove(id);
        else if (from) store.set(id, { from: null, gifts: [], streaks: remainingCounts, savedAt });
      }
      const allStreaks = [...foundStreaks.values()];
      const unsentStreaks = allStreaks.flatMap(({ from, gift, isSentByOtherLauncher }) =>
        from && gift && !isSentByOtherLauncher ? [{ from, gift }] : [],
      );
      foundBatches.push(...groupIntoBatches(unsentStreaks));
      const openStreaks = allStreaks.filter(({ hasExpired }) => !hasExpired);
      return {
        batches: foundBatches,
        openStreaks,
        sentStreaks: openStreaks.filter(({ isSentByOtherLauncher }) => !isSentByOtherLauncher),
        userId: asText(content[LAST_USER_ENTRY_ID]),
        retryAfterMs: launchersToCompareLater.size > 0 ? COMPARE_DELAY_MS : 0,
      };
    },
  };
}
