import { addDays, toLocalDay, getMondayOfWeek, getStartOfDayMs } from '../../../src/shared/days.ts';
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { MIN_MINUTES_OF_LIVE_DAY } from '../streams/streamHistory.ts';
import { simulateStreams } from './simulatedStreams.ts';

const TIERS = ['bronze', 'silver', 'gold', 'diamond'];
const RULES = {
  qualifyMinutes: MIN_MINUTES_OF_LIVE_DAY,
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
  /** The result of the previous week. Null if the streamer wasn't live in that week. */
  last: WeekResult | null;
}

interface Contestant {
  handle: string;
  accountId?: string;
  xp: number;
  days: number;
}

/** The weekly league. It ranks streamers with a verified TikTok name by how long they were live this week. */
export function createLeagueService({
  requireAccount,
  accounts,
  streams,
  verifiedNames,
  wallets,
  store,
  now,
}: LocalServicesContext) {
  const leagueEntries = store.getMap<LeagueEntry>('league-places');
  /** Has a single entry with the key "last": when a test ended the league's week early, in ms. */
  const earlyClosings = store.getMap<number>('league-closings');

  const getWeekEnd = (weekStart: number) => {
    const nextMonday = getStartOfDayMs(addDays(getMondayOfWeek(toLocalDay(weekStart)), 7));
    const closedEarlyAt = earlyClosings.get('last') ?? 0;
    return closedEarlyAt > weekStart && closedEarlyAt < nextMonday ? closedEarlyAt : nextMonday;
  };
  const getWeekStart = () => {
    const monday = getStartOfDayMs(getMondayOfWeek(toLocalDay(now())));
    return Math.max(monday, earlyClosings.get('last') ?? 0);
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

  function getSimulatedContestants(tier: number, startMs: number, endMs: number): Contestant[] {
    const minutesByRival = new Map<string, Map<string, number>>();
    for (let day = toLocalDay(startMs); getStartOfDayMs(day) < endMs; day = addDays(day, 1)) {
      for (const { handle, startedAt, minutes } of simulateStreams(getStartOfDayMs(day), tier)) {
        const liveMinutes = Math.floor((Math.min(endMs, startedAt + minutes * 60_000) - startedAt) / 60_000);
        if (startedAt < startMs || liveMinutes <= 0) continue;
        const minutesByDay = minutesByRival.get(handle) ?? new Map<string, number>();
        minutesByRival.set(handle, minutesByDay.set(day, liveMinutes));
      }
    }
    return [...minutesByRival].map(([handle, minutesByDay]) => ({ handle, ...calculateScore(minutesByDay) }));
  }

  /** Ranks everybody in this tier who was live between the two times, in ms. */
  function getStandings(tier: number, startMs: number, endMs: number): Contestant[] {
    const accountContestants = [...leagueEntries].flatMap(([accountId, entry]): Contestant[] => {
      const [handle] = verifiedNames.listOwnedBy(accountId);
      if (handle === undefined || entry.hasLeft || entry.tier !== tier) return [];
      return [
        {
          handle,
          accountId,
          ...calculateScore(streams.countMinutesByDay(accountId, undefined, { from: startMs, to: endMs })),
        },
      ];
    });
    return [...accountContestants, ...getSimulatedContestants(tier, startMs, endMs)]
      .filter(({ days }) => days > 0)
      .toSorted((a, b) => b.xp - a.xp);
  }

  const countMovingStreamers = (contestantCount: number) =>
    Math.min(MAX_MOVING, Math.floor(contestantCount / 4));
  const countPromoted = (tier: number, contestantCount: number) =>
    tier < TIERS.length - 1 ? countMovingStreamers(contestantCount) : 0;
  const countDemoted = (tier: number, contestantCount: number) =>
    tier > 0 ? countMovingStreamers(contestantCount) : 0;

  /**
   * Calculates the result of a week and pays the tokens. Returns null if the streamer wasn't live in that
   * week.
   */
  function closeWeek(
    accountId: string,
    { tier }: LeagueEntry,
    startMs: number,
    endMs: number,
  ): WeekResult | null {
    const contestants = getStandings(tier, startMs, endMs);
    const index = contestants.findIndex((member) => member.accountId === accountId);
    const contestant = contestants[index];
    if (!contestant) return null;
    const isUp = index < countPromoted(tier, contestants.length);
    const isDown = !isUp && index >= contestants.length - countDemoted(tier, contestants.length);
    const tokens = (RULES.placeTokens[index] ?? 0) + (isUp ? RULES.promoteTokens : 0);
    const week = new Date(startMs).toISOString();
    if (tokens > 0) wallets.payRewardOnce(accountId, 'league', { tokens }, `league ${week}`);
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
    const entry = leagueEntries.get(accountId) ?? {
      tier: 0,
      hasLeft: false,
      since: getWeekStart(),
      last: null,
    };
    leagueEntries.set(accountId, entry);
    while (entry.since < getWeekStart()) {
      const end = getWeekEnd(entry.since);
      entry.last = closeWeek(accountId, entry, entry.since, end);
      entry.tier = entry.last?.newTier ?? entry.tier;
      entry.since = end;
    }
    store.save();
    return entry;
  }

  function createLeagueReport(accountId: string) {
    for (const id of leagueEntries.keys()) updateEntry(id);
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
      'GET /api/league': requireAccount((_, { id }) => ({ json: createLeagueReport(id) })),
      'POST /api/league': requireAccount((request, { id }) => {
        const { action } = asRecord(request.json);
        if (action !== 'optout' && action !== 'optin') return { status: 400, json: { ok: false } };
        updateEntry(id).hasLeft = action === 'optout';
        return { json: createLeagueReport(id) };
      }),
    },
    testControls: {
      /** Ends the league's week now and pays the tokens. The next week lasts until Monday. */
      closeLeagueWeek(): void {
        for (const id of leagueEntries.keys()) updateEntry(id);
        earlyClosings.set('last', now());
        store.save();
      },
      /** Verifies a TikTok name for an account, as if the streamer had typed the code into the chat. */
      verifyHandle(email: string, handle: string): void {
        verifiedNames.assignToAccount(handle, accounts.getAccountId(email));
      },
    },
  } satisfies ServiceFeature;
}
