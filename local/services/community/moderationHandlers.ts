/*
 * Takes reports about chat messages and lets admins act on them, on people, on the word filter and
 * on published games. Reports live in a stored map keyed by message id, and admins are sent its
 * size when a request adds or resolves one. Deleting a message is separate from resolving its
 * report, which holds a copy. Creating the handlers also adds one example report, for which the
 * chat has to be filled already.
 */
import { toText } from '../http/toText.ts';
import {
  requireAdmin,
  type CommunityContext,
  SOCKET_ROOMS,
  createRefusal,
  type RequestHandlers,
} from './communityContext.ts';
import { SIMULATED_MEMBERS, getSimulatedMember } from './members.ts';
import type { ChatMessage } from './chatLog.ts';

/**
 * One entry for each reported message, however many people reported it.
 */
interface Report {
  /** A copy of the message, because its sender may delete it. */
  message: object;
  /** The reasons, by the id of the user who reported the message. */
  by: Record<string, string>;
  latestAt: string;
}

const REASONS = ['harassment', 'hate', 'spam', 'sexual', 'other'];
const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;
const REPORT_LIMIT = { most: 5, windowMs: 10 * MINUTE_MS };
const MAX_TERM_LENGTH = 80;
const MAX_RECENT_GAMES = 8;

/**
 * Handles requests that report messages. Admins can also ban people, change the word filter, and remove
 * published Playground games.
 */
export function createModerationHandlers(community: CommunityContext): RequestHandlers {
  const { serviceContext, chatLog, people, bans, wordFilter, send } = community;
  const { store, now, publishedGames } = serviceContext;
  const reports = store.getMap<Report>('community-reports');
  // Kept in memory only, unlike the reports, so the limit starts anew with the process.
  const reportTimes = new Map<string, number[]>();
  const toIsoTime = (at = now()) => new Date(at).toISOString();
  const sendReportCount = () => send(SOCKET_ROOMS.admins, 'chat:reportsOpen', { count: reports.size });

  /** A message that is reported from the start, so that the first admin has something to decide. */
  const exampleMessage = chatLog
    .listMessages('lounge')
    .find(({ userId }) => userId === getSimulatedMember('tomasz_tv').id);
  // The `reported` mark is separate from the report, so an example that an admin has resolved
  // isn't added again. If `lounge` has no message from tomasz_tv, no mark is set, and the next
  // start tries again.
  if (exampleMessage && !store.getMap<number>('community-counter').has('reported')) {
    store.getMap<number>('community-counter').set('reported', 1);
    // Entries 1 to 3 are mira_plays, benny.live and sofia.streams, which gives a count of 3: two
    // for spam and one for other.
    const exampleReasons = {
      [SIMULATED_MEMBERS[1]?.id ?? '']: 'spam',
      [SIMULATED_MEMBERS[2]?.id ?? '']: 'other',
      [SIMULATED_MEMBERS[3]?.id ?? '']: 'spam',
    };
    reports.set(String(exampleMessage.id), {
      message: chatLog.toJson(exampleMessage, people),
      by: exampleReasons,
      latestAt: toIsoTime(),
    });
  }

  // Saves in any case, but sends the count only if a report was removed. The result tells
  // `chat:resolve` whether to answer `not-found`.
  const resolveReport = (id: string) => {
    const wasOpen = reports.delete(id);
    store.save();
    if (wasOpen) sendReportCount();
    return wasOpen;
  };
  // Tells everybody, not just the message's channel. A report about the message stays open.
  const removeMessage = (message: ChatMessage) => {
    chatLog.remove(message.id);
    send(SOCKET_ROOMS.everybody, 'chat:deleted', { id: String(message.id) });
  };

  return {
    'chat:report'(client, { id, reason: raw }) {
      const message = chatLog.findMessage(id);
      if (!message) return createRefusal('not-found');
      const recentTimes = (reportTimes.get(client.id) ?? []).filter(
        (at) => now() - at < REPORT_LIMIT.windowMs,
      );
      // The times are in order, so the first is the oldest. After reports at minutes 0, 1, 2, 3
      // and 4, a sixth at minute 6 is refused with a wait of 0 + 10 - 6 = 4 minutes.
      if (recentTimes.length >= REPORT_LIMIT.most) {
        return createRefusal('rate', { retryAfterMs: (recentTimes[0] ?? 0) + REPORT_LIMIT.windowMs - now() });
      }
      reportTimes.set(client.id, [...recentTimes, now()]);
      // A reason that isn't in the list is recorded as `other`, so the counts by reason add up to
      // the number of reporters.
      const reason = REASONS.includes(toText(raw)) ? toText(raw) : 'other';
      // Keyed by reporter, so a second report from the same person replaces the reason and doesn't
      // raise the count.
      const reasonsByReporter = { ...reports.get(String(message.id))?.by, [client.id]: reason };
      reports.set(String(message.id), {
        message: chatLog.toJson(message, people),
        by: reasonsByReporter,
        latestAt: toIsoTime(),
      });
      store.save();
      sendReportCount();
      return {};
    },
    'chat:delete'(client, { id }) {
      const message = chatLog.findMessage(id);
      if (!message) return createRefusal('not-found');
      if (!client.admin && message.userId !== client.id) return createRefusal('forbidden');
      removeMessage(message);
      return {};
    },

    'chat:reports': requireAdmin(() => ({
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
        ...(!chatLog.findMessage(id) && { selfDeleted: true }),
      })),
    })),
    'chat:resolve': requireAdmin((_, { messageId }) =>
      resolveReport(toText(messageId)) ? {} : createRefusal('not-found'),
    ),
    'chat:bans': requireAdmin(() => ({ bans: bans.list() })),
    'chat:ban': requireAdmin((_, { userId: rawId, minutes: rawMinutes, reason, purge }) => {
      const userId = toText(rawId);
      const person = people.findPerson(userId);
      if (!person) return createRefusal('not-found');
      if (person.admin) return createRefusal('forbidden');
      // Text that isn't a number becomes 0, and zero or less means a ban without an end time: “60”
      // gives an hour, “abc” gives null.
      const minutes = Number(toText(rawMinutes)) || 0;
      const until = minutes > 0 ? toIsoTime(now() + minutes * MINUTE_MS) : null;
      const ban = { userId, name: person.name, until, reason: toText(reason) || null, at: toIsoTime() };
      bans.set(ban);
      send(SOCKET_ROOMS.person(userId), 'chat:banned', { until, reason: ban.reason });
      if (purge !== true) return {};
      // The filter makes a new array, so removing messages in the loop doesn't disturb it.
      // Messages that are a day old or older stay.
      const recentMessages = chatLog
        .listMessagesBy(userId)
        .filter(({ at }) => now() - Date.parse(at) < DAY_MS);
      for (const message of recentMessages) removeMessage(message);
      return { removed: recentMessages.length };
    }),
    'chat:unban': requireAdmin((_, { userId }) => {
      // Doesn't check whether there was a ban, so the answer is the same either way.
      bans.remove(toText(userId));
      send(SOCKET_ROOMS.person(toText(userId)), 'chat:unbanned', {});
      return {};
    }),

    'chat:filter': requireAdmin(() => ({ ...wordFilter.getLists(), ignored: [] })),
    'chat:filterSet': requireAdmin((_, { block, mask }) => {
      // Anything but an array counts as an empty list. Terms are cut to 80 characters before they
      // are checked for letters and digits.
      const readTerms = (raw: unknown) =>
        (Array.isArray(raw) ? raw : []).map((term) => toText(term).slice(0, MAX_TERM_LENGTH));
      const [blockedTerms, maskedTerms] = [readTerms(block), readTerms(mask)];
      // A term without any letter or digit would match far too much.
      const isWord = (term: string) => /[\p{L}\p{N}]/u.test(term);
      wordFilter.save({ block: blockedTerms.filter(isWord), mask: maskedTerms.filter(isWord) });
      const ignored = [...blockedTerms, ...maskedTerms].filter((term) => !isWord(term));
      return {
        block: blockedTerms,
        mask: maskedTerms,
        ignored: ignored.map((term) => ({ term, reason: 'no-letters' })),
      };
    }),

    'chat:pgRecent': requireAdmin(() => ({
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
    'chat:pgTakedown': requireAdmin((_, { id }) =>
      publishedGames.takeDown(toText(id)) ? {} : createRefusal('not-found'),
    ),
  };
}
