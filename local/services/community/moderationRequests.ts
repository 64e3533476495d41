/*
 * Collects reports into one open entry per message, and gives admins the requests to read and act
 * on them. A report stores a copy of the message under its id and sends admins the number of open
 * entries. Deleting a message and resolving its report are separate steps: neither request
 * triggers the other, so an entry can outlive its message. Bans, word filter terms and game
 * takedowns are handed to objects from the context after their raw input was converted to text.
 */
import { toText } from '../http/toText.ts';
import { forAdmins, type CommunityContext, SOCKET_ROOMS, refuse, type Requests } from './communityContext.ts';
import { MEMBERS, getMember } from './members.ts';
import type { ChatMessage } from './chatLog.ts';

/**
 * One entry stands for one message, however many people report it. The entry's key in the map is
 * the message id as a string.
 */
interface Report {
  /** A copy of the message, because its sender may delete it. */
  message: object;
  /** The reasons, by the id of the user who reported the message. */
  by: Record<string, string>;
  /**
   * Replaced by each new report, so it says nothing about when the first one came.
   */
  latestAt: string;
}

/**
 * Any other reason is saved as 'other'. The list also sets which counts 'chat:reports' returns,
 * including those that are zero.
 */
const REASONS = ['harassment', 'hate', 'spam', 'sexual', 'other'];
const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;
/**
 * Counted per user over a sliding window: a sixth report within ten minutes is refused.
 */
const REPORT_LIMIT = { most: 5, windowMs: 10 * MINUTE_MS };
const MAX_TERM_LENGTH = 80;
const MAX_RECENT_GAMES = 8;

/**
 * Requests for reporting messages and, for admins only, for bans, the word filter and published Playground
 * games.
 */
export function createModerationRequests(community: CommunityContext): Requests {
  const { context, chatLog, people, bans, wordFilter, send } = community;
  const { store, now, publishedGames } = context;
  const reports = store.map<Report>('community-reports');
  // Kept in memory only, unlike the reports, so the limit starts afresh whenever the requests are
  // created.
  const reportTimes = new Map<string, number[]>();
  // The default is evaluated at each call, so a call without an argument gives the current time.
  const toIsoTime = (at = now()) => new Date(at).toISOString();
  const sendReportCount = () => send(SOCKET_ROOMS.admins, 'chat:reportsOpen', { count: reports.size });

  /** A message that is reported from the start, so that the first admin has something to decide. */
  const reportedMessage = chatLog
    .listMessages('lounge')
    .find(({ userId }) => userId === getMember('tomasz_tv').id);
  // The flag is separate from the report. Without it, the example would come back after an admin
  // resolved it.
  if (reportedMessage && !store.map<number>('community-counter').has('reported')) {
    store.map<number>('community-counter').set('reported', 1);
    const by = {
      [MEMBERS[1]?.id ?? '']: 'spam',
      [MEMBERS[2]?.id ?? '']: 'other',
      [MEMBERS[3]?.id ?? '']: 'spam',
    };
    reports.set(String(reportedMessage.id), {
      message: chatLog.toJson(reportedMessage, people),
      by,
      latestAt: toIsoTime(),
    });
  }

  // Returns whether there was a report with this id. Admins get a new count only if one was
  // removed.
  const resolveReport = (id: string) => {
    const wasOpen = reports.delete(id);
    store.save();
    if (wasOpen) sendReportCount();
    return wasOpen;
  };
  // Used for single deletions and for the purge of a ban. It leaves a report on the message open,
  // and 'chat:reports' then marks that entry as selfDeleted.
  const removeMessage = (message: ChatMessage) => {
    chatLog.remove(message.id);
    send(SOCKET_ROOMS.everybody, 'chat:deleted', { id: String(message.id) });
  };

  return {
    'chat:report'(client, { id, reason: raw }) {
      const message = chatLog.find(id);
      if (!message) return refuse('not-found');
      // Times that have left the window are dropped here, so the list never holds more than five.
      const recentTimes = (reportTimes.get(client.id) ?? []).filter(
        (at) => now() - at < REPORT_LIMIT.windowMs,
      );
      if (recentTimes.length >= REPORT_LIMIT.most) {
        // The oldest time comes first, and a place becomes free when it leaves the window. If it
        // was 4 minutes ago, the wait is 10 - 4 = 6 minutes, or 360000 ms.
        return refuse('rate', { retryAfterMs: (recentTimes[0] ?? 0) + REPORT_LIMIT.windowMs - now() });
      }
      // Recorded only after the check, so refused attempts don't make the wait longer.
      reportTimes.set(client.id, [...recentTimes, now()]);
      const reason = REASONS.includes(toText(raw)) ? toText(raw) : 'other';
      // Keyed by user: a second report by the same person replaces the reason and doesn't raise
      // the count.
      const by = { ...reports.get(String(message.id))?.by, [client.id]: reason };
      reports.set(String(message.id), {
        message: chatLog.toJson(message, people),
        by,
        latestAt: toIsoTime(),
      });
      store.save();
      sendReportCount();
      return {};
    },
    'chat:delete'(client, { id }) {
      const message = chatLog.find(id);
      if (!message) return refuse('not-found');
      // Admins can delete any message, others only their own.
      if (!client.admin && message.userId !== client.id) return refuse('forbidden');
      removeMessage(message);
      return {};
    },

    'chat:reports': forAdmins(() => ({
      reports: [...reports].map(([id, { message, by, latestAt }]) => ({
        message,
        latestAt,
        count: Object.keys(by).length,
        reasons: Object.fromEntries(
          REASONS.map((reason) => [
            reason,
            Object.values(by).filter((reportReason) => reportReason === reason).length,
          ]),
        ),
        ...(!chatLog.find(id) && { selfDeleted: true }),
      })),
    })),
    'chat:resolve': forAdmins((_, { messageId }) =>
      resolveReport(toText(messageId)) ? {} : refuse('not-found'),
    ),
    'chat:bans': forAdmins(() => ({ bans: bans.list() })),
    'chat:ban': forAdmins((_, { userId: rawId, minutes: rawMinutes, reason, purge }) => {
      const userId = toText(rawId);
      const person = people.find(userId);
      if (!person) return refuse('not-found');
      if (person.admin) return refuse('forbidden');
      // Text that isn't a number becomes 0, and without a positive number the ban gets no end
      // time. With "30", it ends 30 minutes from now.
      const minutes = Number(toText(rawMinutes)) || 0;
      const until = minutes > 0 ? toIsoTime(now() + minutes * MINUTE_MS) : null;
      const ban = { userId, name: person.name, until, reason: toText(reason) || null, at: toIsoTime() };
      bans.set(ban);
      send(SOCKET_ROOMS.person(userId), 'chat:banned', { until, reason: ban.reason });
      // Only the exact value true deletes messages. The ban is already set and announced at this
      // point.
      if (purge !== true) return {};
      // Keeps messages less than 24 hours old. The list is complete before the first removal, so
      // its length is the number of removed messages.
      const recentMessages = chatLog
        .listMessagesBy(userId)
        .filter(({ at }) => now() - Date.parse(at) < DAY_MS);
      for (const message of recentMessages) removeMessage(message);
      return { removed: recentMessages.length };
    }),
    'chat:unban': forAdmins((_, { userId }) => {
      bans.remove(toText(userId));
      send(SOCKET_ROOMS.person(toText(userId)), 'chat:unbanned', {});
      return {};
    }),

    'chat:filter': forAdmins(() => ({ ...wordFilter.getLists(), ignored: [] })),
    'chat:filterSet': forAdmins((_, { block, mask }) => {
      // Anything that isn't an array counts as an empty list, so a request that leaves out one
      // list saves that list as empty.
      const readTerms = (raw: unknown) =>
        (Array.isArray(raw) ? raw : []).map((term) => toText(term).slice(0, MAX_TERM_LENGTH));
      const [blockedTerms, maskedTerms] = [readTerms(block), readTerms(mask)];
      // A term without any letter or digit would match far too much.
      const isWord = (term: string) => /[\p{L}\p{N}]/u.test(term);
      // Terms without a letter or digit are left out and reported back. For "spam" and "!!", only
      // "spam" is saved and "!!" is returned as ignored.
      wordFilter.save({ block: blockedTerms.filter(isWord), mask: maskedTerms.filter(isWord) });
      const ignored = [...blockedTerms, ...maskedTerms].filter((term) => !isWord(term));
      return {
        block: blockedTerms,
        mask: maskedTerms,
        ignored: ignored.map((term) => ({ term, reason: 'no-letters' })),
      };
    }),

    'chat:pgRecent': forAdmins(() => ({
      recent: publishedGames
        .list()
        .toSorted((a, b) => Date.parse(b.publishedAt ?? '') - Date.parse(a.publishedAt ?? ''))
        .slice(0, MAX_RECENT_GAMES)
        .map(({ id, title, author, publishedAt, remixOf }, index) => ({
          id,
          title,
          author,
          at: publishedAt,
          update: index % 4 === 1,
          ...(remixOf && { likeness: { title: remixOf.title, level: 'similar' } }),
        })),
      waiting: 1,
      reports: 0,
    })),
    'chat:pgTakedown': forAdmins((_, { id }) =>
      publishedGames.takeDown(toText(id)) ? {} : refuse('not-found'),
    ),
  };
}
