import { addDays, toLocalDay, getMonday, getStartOfDay } from '../../../src/shared/days.ts';
import { asRecord } from '../../../src/shared/fields.ts';
import type { ServiceContext, Feature } from '../serviceContext.ts';
import { QUALIFY_MINUTES } from '../streams/streams.ts';
import { getRivalStreams } from './rivals.ts';

const TIERS = ['bronze', 'silver', 'gold', 'diamond'];
const RULES = {
  qualifyMinutes: QUALIFY_MINUTES,
  dayCap: 120,
  dayBonus: 30,
  tokens: true,
  placeTokens: [100, 60, 40],
  promoteTokens: 50,
};
/** The most streamers who are promoted each week, and the most who are demoted. */
const MAX_MOVING = 5;

interface WeekResult {
  week: string;
  result: 'promoted' | 'demoted' | 'stayed';
  rank: number;
  tier: number;
  newTier: number;
  xp: number;
  tokens: number;
}

interface LeagueEntry {
  tier: number;
  hasLeft: boolean;
  /** When the current league week began for this account, in ms. */
  since: number;
  /** The result of the previous week. Null if the streamer wasn't live then. */
  last: WeekResult | null;
}

interface Contestant {
  handle: string;
  accountId?: string;
  xp: number;
  days: number;
}

/** The weekly league. It ranks streamers with a verified TikTok name by how long they were live this week. */
export function createLeague({
  requireAccount,
  accounts,
  streams,
  verifiedNames,
  wallets,
  store,
  now,
}: ServiceContext) {
  const entries = store.map<LeagueEntry>('league-places');
  /** When a test ended the league's week early, in ms, under the key "last". */
  const closings = store.map<number>('league-closings');

  const getWeekEnd = (since: number) => {
    const monday = getStartOfDay(addDays(getMonday(toLocalDay(since)), 7));
    const closedByHandAt = closings.get('last') ?? 0;
    return closedByHandAt > since && closedByHandAt < monday ? closedByHandAt : monday;
  };
  const getWeekStart = () => {
    const monday = getStartOfDay(getMonday(toLocalDay(now())));
    return Math.max(monday, closings.get('last') ?? 0);
  };

  function calculateScore(minutesByDay: Map<string, number>): Pick<Contestant, 'xp' | 'days'> {
    const dailyMinutes = [...minutesByDay.values()];
    const qualifyingDays = dailyMinutes.filter((minutes) => minutes >= RULES.qualifyMinutes).length;
    const xp = dailyMinutes.reduce(
      (sum, minutes) => sum + Math.min(RULES.dayCap, minutes),
      qualifyingDays * RULES.dayBonus,
    );
    return { xp, days: qualifyingDays };
  }

  function getRivals(tier: number, from: number, to: number): Contestant[] {
    const minutesByRival = new Map<string, Map<string, number>>();
    for (let day = toLocalDay(from); getStartOfDay(day) < to; day = addDays(day, 1)) {
      for (const { handle, startedAt, minutes } of getRivalStreams(getStartOfDay(day), tier)) {
        const liveMinutes = Math.floor((Math.min(to, startedAt + minutes * 60_000) - startedAt) / 60_000);
        if (startedAt < from || liveMinutes <= 0) continue;
        const minutesByDay = minutesByRival.get(handle) ?? new Map<string, number>();
        minutesByRival.set(handle, minutesByDay.set(day, liveMinutes));
      }
    }
    return [...minutesByRival].map(([handle, minutesByDay]) => ({ handle, ...calculateScore(minutesByDay) }));
  }

  /** Ranks everybody in this tier who was live between the two times, in ms. */
  function getStandings(tier: number, from: number, to: number): Contestant[] {
    const accountContestants = [...entries].flatMap(([accountId, entry]): Contestant[] => {
      const [handle] = verifiedNames.listOwnedBy(accountId);
      if (handle === undefined || entry.hasLeft || entry.tier !== tier) return [];
      return [
        {
          handle,
          accountId,
          ...calculateScore(streams.countMinutesByDay(accountId, undefined, { from, to })),
        },
      ];
    });
    return [...accountContestants, ...getRivals(tier, from, to)]
      .filter(({ days }) => days > 0)
      .toSorted((a, b) => b.xp - a.xp);
  }

  const countMoving = (size: number) => Math.min(MAX_MOVING, Math.floor(size / 4));
  const countPromoted = (tier: number, size: number) => (tier < TIERS.length - 1 ? countMoving(size) : 0);
  const countDemoted = (tier: number, size: number) => (tier > 0 ? countMoving(size) : 0);

  /**
   * Calculates the result of a week and pays the tokens. Returns null if the streamer wasn't live in that
   * week.
   */
  function closeWeek(accountId: string, { tier }: LeagueEntry, from: number, to: number): WeekResult | null {
    const contestants = getStandings(tier, from, to);
    const index = contestants.findIndex((member) => member.accountId === accountId);
    const contestant = contestants[index];
    if (!contestant) return null;
    const isUp = index < countPromoted(tier, contestants.length);
    const isDown = !isUp && index >= contestants.length - countDemoted(tier, contestants.length);
    const tokens = (RULES.placeTokens[index] ?? 0) + (isUp ? RULES.promoteTokens : 0);
    const week = new Date(from).toISOString();
    if (tokens > 0) wallets.pay(accountId, 'league', { tokens }, `league ${week}`);
    return {
      week,
      result: isUp ? 'promoted' : isDown ? 'demoted' : 'stayed',
      rank: index + 1,
      tier,
      newTier: tier + (isUp ? 1 : isDown ? -1 : 0),
      xp: contestant.xp,
      tokens,
    };
  }

  /** Closes all weeks that have ended since the last call, and returns the account's entry. */
  function updateEntry(accountId: string): LeagueEntry {
    const entry = entries.get(accountId) ?? { tier: 0, hasLeft: false, since: getWeekStart(), last: null };
    entries.set(accountId, entry);
    while (entry.since < getWeekStart()) {
      const end = getWeekEnd(entry.since);
      entry.last = closeWeek(accountId, entry, entry.since, end);
      entry.tier = entry.last?.newTier ?? entry.tier;
      entry.since = end;
    }
    store.save();
    return entry;
  }

  function createReport(accountId: string) {
    for (const id of entries.keys()) updateEntry(id);
    const { tier, hasLeft, since, last } = updateEntry(accountId);
    const contestants = getStandings(tier, since, now());
    const hasJoined = contestants.some((member) => member.accountId === accountId);
    const isVerified = verifiedNames.listOwnedBy(accountId).length > 0;
    const status = hasLeft ? 'optout' : !isVerified ? 'unverified' : hasJoined ? 'joined' : 'not-yet';
    return {
      ok: true,
      status,
      tier,
      tiers: TIERS,
      week: { endsAt: new Date(getWeekEnd(now())).toISOString() },
      group: hasJoined
        ? {
            size: contestants.length,
            promote: countPromoted(tier, contestants.length),
            demote: countDemoted(tier, contestants.length),
            members: contestants.map((member, index) => ({
              handle: member.handle,
              rank: index + 1,
              you: member.accountId === accountId,
              xp: member.xp,
              days: member.days,
            })),
          }
        : null,
      rules: RULES,
      last,
    };
  }

  return {
    siteRoutes: {
      'GET /api/league': requireAccount((_, { id }) => ({ json: createReport(id) })),
      'POST /api/league': requireAccount((request, { id }) => {
        const { action } = asRecord(request.json);
        if (action !== 'optout' && action !== 'optin') return { status: 400, json: { ok: false } };
        updateEntry(id).hasLeft = action === 'optout';
        return { json: createReport(id) };
      }),
    },
    control: {
      /** Ends the league's week now and pays the tokens. The next week lasts until Monday. */
      closeLeagueWeek(): void {
        for (const id of entries.keys()) updateEntry(id);
        closings.set('last', now());
        store.save();
      },
      /** Verifies a TikTok name for an account, as if the streamer had typed the code into the chat. */
      proveHandle(email: string, handle: string): void {
        verifiedNames.assign(handle, accounts.getId(email));
      },
    },
  } satisfies Feature;
}
