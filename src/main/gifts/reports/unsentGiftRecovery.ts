// Reports gifts that another launcher has received, but couldn't report before it ended.
//
// The launcher reports each gift of a viewer to the streamer's account on the web service, which calculates
// earnings and statistics from them. Gifts that aren't reported yet ("unsent" gifts) are saved in a file.
// Several launchers may run on one computer and share this file. When a launcher ends or is killed, another
// one finds its gifts in the file and reports them.
//
// Streaks are harder. A streak is one gift that a viewer sends repeatedly, and it is reported as one record.
// If two launchers are in the same TikTok room, both count the same streak, but only one may report it.
// Example:
// 1. Launchers A and B are in the same room. A has counted 30 roses of a streak. B was offline for a moment
//    and has counted 28.
// 2. A is killed. B waits for 10 s, until all counts are in the file. Then it compares them.
// 3. A has the higher count, so B reports the 30 roses in its place. If B had counted 30 as well, it would
//    only report its own streak.

import { type UnknownRecord, asText } from '../../../shared/fields.ts';
import type { GameSettingsStore } from '../../stores/stores.ts';
import {
  LAST_SIGNED_IN_USER_ENTRY_ID,
  type CountedStreak,
  MAX_ENTRY_AGE_MS,
  type ReportedStream,
  type IngestedGift,
  type OperatingSystem,
  BATCH_SIZE,
  type UnsentGiftsFileEntry,
  type UnsentGiftsOfStream,
} from './unsentGiftsFile.ts';

/**
 * How long to wait after a launcher has ended before its streak counts are compared with those of the other
 * launchers, in ms. By then, every launcher in the same room has saved its latest counts.
 */
const COMPARE_DELAY_MS = 10_000;
/**
 * A streak can continue only for this long after its launcher has ended, in ms. A later gift begins a new
 * streak.
 */
const MAX_STREAK_PAUSE_MS = 600_000;

/** What this launcher has taken over from closed launchers. */
export interface RecoveredGifts {
  /** Gifts that this launcher has to send now. */
  unsentBatches: UnsentGiftsOfStream[];
  /** Streaks that may still continue, with the count that each had reached. */
  unfinishedStreaks: CountedStreak[];
  /**
   * The `unfinishedStreaks` whose gifts so far need no further report: they were sent, or are in
   * `unsentBatches`. If such a streak continues, only its new gifts must be reported.
   */
  unfinishedStreaksAlreadyReported: CountedStreak[];
  /** The user who was signed in last, in any launcher. */
  lastUserId: string | null;
}

/** A streak that a closed launcher had counted. */
interface ClosedLauncherStreak extends CountedStreak {
  reportedStream: ReportedStream | null;
  /** The streak is too old to continue. */
  hasExpired: boolean;
  /**
   * This launcher doesn't send the streak. Another launcher in the same room sends it, because it has counted
   * at least as many gifts. Also true as long as the counts can't be compared yet.
   */
  isReportedByOtherLauncher: boolean;
}

/**
 * Returns the id of the launcher that has written an entry: "7421-3fa9c2d1" for the entry "7421-3fa9c2d1-12".
 */
const launcherIdOf = (entryId: string) => entryId.slice(0, entryId.lastIndexOf('-'));

interface GiftWithStream {
  reportedStream: ReportedStream;
  gift: IngestedGift;
}

/**
 * Groups gifts into batches of up to 500. Each batch contains gifts of one stream and one game. The order of
 * the gifts stays the same.
 */
function groupIntoBatches(gifts: GiftWithStream[]): UnsentGiftsOfStream[] {
  const unsentBatches: UnsentGiftsOfStream[] = [];
  for (const { reportedStream, gift } of gifts) {
    const lastBatch = unsentBatches.at(-1);
    const isSameStreamAndGame =
      lastBatch?.reportedStream.id === reportedStream.id &&
      lastBatch.reportedStream.gameId === reportedStream.gameId;
    if (lastBatch && isSameStreamAndGame && lastBatch.gifts.length < BATCH_SIZE) lastBatch.gifts.push(gift);
    else unsentBatches.push({ reportedStream, gifts: [gift] });
  }
  return unsentBatches;
}

/** Finds the entries of closed launchers in the file of unsent gifts, and takes them over. */
export function createUnsentGiftRecovery(
  store: Pick<GameSettingsStore<UnsentGiftsFileEntry>, 'get' | 'set' | 'remove' | 'file'>,
  /** The beginning of this launcher's entry ids, e.g. "7421-3fa9c2d1": its process id and a random part. */
  ownLauncherId: string,
  { ownPid, isProcessRunning, getWallClockTime }: OperatingSystem,
) {
  const isFromOtherLauncher = (entryId: string) =>
    /^\d+-/.test(entryId) && !entryId.startsWith(ownLauncherId);
  /**
   * Whether the launcher that has written this entry has ended. If the entry contains this launcher's process
   * id but another random part, an earlier launcher has written it: operating systems reuse process ids.
   */
  const isFromClosedLauncher = (entryId: string) => {
    if (!isFromOtherLauncher(entryId)) return false;
    const launcherPid = parseInt(entryId, 10);
    return (
      launcherPid === ownPid ||
      !isProcessRunning(launcherPid) ||
      getWallClockTime() - store.get(entryId).savedAt >= MAX_ENTRY_AGE_MS
    );
  };
  /**
   * For each streak of an account, finds the launcher with the highest count, which may be this launcher. Its
   * count is reported to the account: by itself, or by another launcher if it has ended.
   */
  const findHighestStreakCounts = (fileContent: UnknownRecord) => {
    const highestCounts = new Map<string, { count: number; launcherId: string }>();
    for (const entryId of Object.keys(fileContent)) {
      const { from: reportedStream, streaks } = store.get(entryId);
      if (!reportedStream) continue;
      for (const { streak, count, gift } of streaks) {
        const highestCount = highestCounts.get(`${reportedStream.userId} ${streak}`)?.count ?? 0;
        // If two counts are equal, prefer a launcher that still runs, or that has already sent the whole
        // streak (no `gift`).
        const isHigher =
          count > highestCount || (count === highestCount && (!gift || !isFromClosedLauncher(entryId)));
        if (isHigher)
          highestCounts.set(`${reportedStream.userId} ${streak}`, {
            count,
            launcherId: launcherIdOf(entryId),
          });
      }
    }
    return highestCounts;
  };
  /**
   * The ids of the entries that this launcher has already taken over. They stay in the file for a while,
   * because a later launcher may need their counts.
   */
  const recoveredEntryIds = new Set<string>();
  /**
   * Returns the rooms in which other running launchers count gifts, as TikTok names of the streamers. Ignores
   * entries with unsent gifts: a launcher may have taken them over from another room.
   */
  const findRoomsOfOtherLaunchers = (fileContent: UnknownRecord) => {
    const otherIds = Object.keys(fileContent).filter(
      (entryId) => isFromOtherLauncher(entryId) && !isFromClosedLauncher(entryId),
    );
    const entriesWithoutGifts = otherIds
      .map((entryId) => store.get(entryId))
      .filter(({ gifts }) => gifts.length === 0);
    return new Set(entriesWithoutGifts.map(({ from: reportedStream }) => reportedStream?.username));
  };
  /**
   * Returns the closed launchers whose streaks can't be taken over yet. Another running launcher in the same
   * room may have counted the same streaks. Its counts must be compared with theirs, but it may not have
   * saved them yet.
   */
  const findLaunchersToCompareLater = (fileContent: UnknownRecord, closedLauncherEntryIds: string[]) => {
    const roomsOfOthers = findRoomsOfOtherLaunchers(fileContent);
    const idsToCompareLater = closedLauncherEntryIds.filter((entryId) => {
      const { from: reportedStream, savedAt } = store.get(entryId);
      return (
        reportedStream &&
        roomsOfOthers.has(reportedStream.username) &&
        Math.abs(getWallClockTime() - savedAt) < COMPARE_DELAY_MS
      );
    });
    return new Set(idsToCompareLater.map(launcherIdOf));
  };

  return {
    /** Whether another running launcher counts gifts in the same room. */
    isOtherLauncherInRoom: ({ username }: ReportedStream) =>
      findRoomsOfOtherLaunchers(store.file.readLatestFromDisk()).has(username),
    /**
     * Takes over the gifts and streaks of all closed launchers. If two launchers do this at the same time,
     * both send the same gifts. The account recognises these gifts by their message ids, and counts them
     * once.
     *
     * `retryAfterMs` is 0 if everything was taken over. Otherwise, call this function again after that time:
     * another running launcher may have counted the same streaks, and hasn't saved its counts yet.
     */
    recoverGiftsOfClosedLaunchers(): RecoveredGifts & { retryAfterMs: number } {
      const fileContent = store.file.readLatestFromDisk();
      const closedLauncherEntryIds = Object.keys(fileContent).filter(isFromClosedLauncher);
      const hasNewEntries = closedLauncherEntryIds.some((entryId) => !recoveredEntryIds.has(entryId));
      const highestCounts: ReturnType<typeof findHighestStreakCounts> = hasNewEntries
        ? findHighestStreakCounts(fileContent)
        : new Map();
      const launchersToCompareLater = findLaunchersToCompareLater(fileContent, closedLauncherEntryIds);
      const foundBatches: UnsentGiftsOfStream[] = [];
      /**
       * The streaks, by launcher and streak id. Later entries of the file replace earlier ones, so the latest
       * count remains.
       */
      const closedLauncherStreaks = new Map<string, ClosedLauncherStreak>();
      for (const entryId of closedLauncherEntryIds) {
        const { from: reportedStream, gifts, streaks, savedAt } = store.get(entryId);
        const hasExpired = getWallClockTime() - savedAt >= MAX_STREAK_PAUSE_MS;
        if (recoveredEntryIds.has(entryId)) {
          if (hasExpired) store.remove(entryId);
          continue;
        }
        const launcherId = launcherIdOf(entryId);
        const mustCompareLater = launchersToCompareLater.has(launcherId);
        const entryStreaks = streaks.map((entry) => {
          const hasHighestCount =
            reportedStream &&
            highestCounts.get(`${reportedStream.userId} ${entry.streak}`)?.launcherId === launcherId;
          const isSentByThisLauncher =
            !reportedStream || !entry.gift || (hasHighestCount && !mustCompareLater);
          return {
            ...entry,
            reportedStream,
            hasExpired,
            isReportedByOtherLauncher: !isSentByThisLauncher,
          };
        });
        for (const entry of entryStreaks) closedLauncherStreaks.set(`${launcherId} ${entry.streak}`, entry);
        if (mustCompareLater && entryStreaks.length > 0) continue;
        recoveredEntryIds.add(entryId);
        if (reportedStream && gifts.length > 0) foundBatches.push({ reportedStream, gifts });
        // Keep the counts in the file. This launcher may never connect to the stream, and then the next
        // launcher needs them.
        const remainingCounts = entryStreaks
          .filter(({ isReportedByOtherLauncher }) => !isReportedByOtherLauncher)
          .map(({ streak, count, wasSilent }) => ({ streak, count, wasSilent, gift: null }));
        if (hasExpired || remainingCounts.length === 0) store.remove(entryId);
        else if (reportedStream)
          store.set(entryId, { from: null, gifts: [], streaks: remainingCounts, savedAt });
      }
      const allStreaks = [...closedLauncherStreaks.values()];
      const unsentStreaks = allStreaks.flatMap(({ reportedStream, gift, isReportedByOtherLauncher }) =>
        reportedStream && gift && !isReportedByOtherLauncher ? [{ reportedStream, gift }] : [],
      );
      foundBatches.push(...groupIntoBatches(unsentStreaks));
      const unfinishedStreaks = allStreaks.filter(({ hasExpired }) => !hasExpired);
      return {
        unsentBatches: foundBatches,
        unfinishedStreaks,
        unfinishedStreaksAlreadyReported: unfinishedStreaks.filter(
          ({ isReportedByOtherLauncher }) => !isReportedByOtherLauncher,
        ),
        lastUserId: asText(fileContent[LAST_SIGNED_IN_USER_ENTRY_ID]),
        retryAfterMs: launchersToCompareLater.size > 0 ? COMPARE_DELAY_MS : 0,
      };
    },
  };
}
