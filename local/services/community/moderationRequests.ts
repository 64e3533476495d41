import { asText } from '../http/asText.ts';
import { forAdmins, type Hall, PLACES, refuse, type Requests } from './hall.ts';
import { MEMBERS, memberNamed } from './members.ts';
import type { Written } from './talk.ts';

interface KeptReport {
  /** As it was; the sender may delete it. */
  message: object;
  /** Who, and why. */
  by: Record<string, string>;
  latestAt: string;
}

const REASONS = ['harassment', 'hate', 'spam', 'sexual', 'other'];
const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;
const REPORTS = { most: 5, windowMs: 10 * MINUTE_MS };
const LONGEST_TERM = 80;
const RECENT = 8;

/** Reports, bans, the word filter, and the games that Playground has published. */
export function moderationRequests(hall: Hall): Requests {
  const { ground, talk, people, bans, words, tell } = hall;
  const { store, now, publishedGames } = ground;
  const reports = store.map<KeptReport>('community-reports');
  const reportedAt = new Map<string, number[]>();
  const iso = (at = now()) => new Date(at).toISOString();
  const tellCount = () => tell(PLACES.admins, 'chat:reportsOpen', { count: reports.size });

  /** A message that somebody has already complained about, for the first admin to come. */
  const rude = talk.inChannel('lounge').find(({ userId }) => userId === memberNamed('tomasz_tv').id);
  if (rude && !store.map<number>('community-counter').has('reported')) {
    store.map<number>('community-counter').set('reported', 1);
    const by = {
      [MEMBERS[1]?.id ?? '']: 'spam',
      [MEMBERS[2]?.id ?? '']: 'other',
      [MEMBERS[3]?.id ?? '']: 'spam',
    };
    reports.set(String(rude.id), { message: talk.told(rude, people), by, latestAt: iso() });
  }

  const resolve = (id: string) => {
    const isThere = reports.delete(id);
    store.save();
    if (isThere) tellCount();
    return isThere;
  };
  const remove = (message: Written) => {
    talk.remove(message.id);
    tell(PLACES.everybody, 'chat:deleted', { id: String(message.id) });
  };

  return {
    'chat:report'(asker, { id, reason: raw }) {
      const message = talk.find(id);
      if (!message) return refuse('not-found');
      const times = (reportedAt.get(asker.id) ?? []).filter((at) => now() - at < REPORTS.windowMs);
      if (times.length >= REPORTS.most) {
        return refuse('rate', { retryAfterMs: (times[0] ?? 0) + REPORTS.windowMs - now() });
      }
      reportedAt.set(asker.id, [...times, now()]);
      const reason = REASONS.includes(asText(raw)) ? asText(raw) : 'other';
      const by = { ...reports.get(String(message.id))?.by, [asker.id]: reason };
      reports.set(String(message.id), { message: talk.told(message, people), by, latestAt: iso() });
      store.save();
      tellCount();
      return {};
    },
    'chat:delete'(asker, { id }) {
      const message = talk.find(id);
      if (!message) return refuse('not-found');
      if (!asker.admin && message.userId !== asker.id) return refuse('forbidden');
      remove(message);
      return {};
    },

    'chat:reports': forAdmins(() => ({
      reports: [...reports].map(([id, { message, by, latestAt }]) => ({
        message,
        latestAt,
        count: Object.keys(by).length,
        reasons: Object.fromEntries(
          REASONS.map((reason) => [reason, Object.values(by).filter((why) => why === reason).length]),
        ),
        ...(!talk.find(id) && { selfDeleted: true }),
      })),
    })),
    'chat:resolve': forAdmins((_, { messageId }) => (resolve(asText(messageId)) ? {} : refuse('not-found'))),
    'chat:bans': forAdmins(() => ({ bans: bans.list() })),
    'chat:ban': forAdmins((_, { userId: rawId, minutes: rawMinutes, reason, purge }) => {
      const userId = asText(rawId);
      const person = people.find(userId);
      if (!person) return refuse('not-found');
      if (person.admin) return refuse('forbidden');
      const minutes = Number(asText(rawMinutes)) || 0;
      const until = minutes > 0 ? iso(now() + minutes * MINUTE_MS) : null;
      const ban = { userId, name: person.name, until, reason: asText(reason) || null, at: iso() };
      bans.set(ban);
      tell(PLACES.person(userId), 'chat:banned', { until, reason: ban.reason });
      if (purge !== true) return {};
      const recent = talk.by(userId).filter(({ at }) => now() - Date.parse(at) < DAY_MS);
      for (const message of recent) remove(message);
      return { removed: recent.length };
    }),
    'chat:unban': forAdmins((_, { userId }) => {
      bans.lift(asText(userId));
      tell(PLACES.person(asText(userId)), 'chat:unbanned', {});
      return {};
    }),

    'chat:filter': forAdmins(() => ({ ...words.lists(), ignored: [] })),
    'chat:filterSet': forAdmins((_, { block, mask }) => {
      const termsOf = (raw: unknown) =>
        (Array.isArray(raw) ? raw : []).map((term) => asText(term).slice(0, LONGEST_TERM));
      const [all, hidden] = [termsOf(block), termsOf(mask)];
      // Signs alone are no word.
      const isWord = (term: string) => /[\p{L}\p{N}]/u.test(term);
      words.save({ block: all.filter(isWord), mask: hidden.filter(isWord) });
      const ignored = [...all, ...hidden].filter((term) => !isWord(term));
      return { block: all, mask: hidden, ignored: ignored.map((term) => ({ term, reason: 'no-letters' })) };
    }),

    'chat:pgRecent': forAdmins(() => ({
      recent: publishedGames
        .list()
        .toSorted((one, other) => Date.parse(other.publishedAt ?? '') - Date.parse(one.publishedAt ?? ''))
        .slice(0, RECENT)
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
      publishedGames.takeDown(asText(id)) ? {} : refuse('not-found'),
    ),
  };
}
