import { addDays, localDay, mondayOf, startOfDay } from '../../../src/shared/days.ts';
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { QUALIFY_MINUTES } from '../streams/streams.ts';
import { rivalDays } from './rivals.ts';

const TIERS = ['bronze', 'silver', 'gold', 'diamond'];
const RULES = {
  qualifyMinutes: QUALIFY_MINUTES,
  dayCap: 120,
  dayBonus: 30,
  tokens: true,
  placeTokens: [100, 60, 40],
  promoteTokens: 50,
};
/** At most so many move up, and so many down. */
const MOST_MOVING = 5;

interface Result {
  week: string;
  result: 'promoted' | 'demoted' | 'stayed';
  rank: number;
  tier: number;
  newTier: number;
  xp: number;
  tokens: number;
}

interface Place {
  tier: number;
  hasLeft: boolean;
  /** When the week began that this place counts in. */
  since: number;
  /** Of the week before, unless it was missed. */
  last: Result | null;
}

interface Member {
  handle: string;
  accountId?: string;
  xp: number;
  days: number;
}

/** Streamers who have proved their name, and were live long enough this week, ranked by their live days. */
export function league({ signedIn, accounts, streams, handles, purses, store, now }: Ground) {
  const places = store.map<Place>('league-places');
  /** When a week was closed by hand. */
  const closings = store.map<number>('league-closings');

  const weekEnd = (since: number) => {
    const monday = startOfDay(addDays(mondayOf(localDay(since)), 7));
    const closed = closings.get('last') ?? 0;
    return closed > since && closed < monday ? closed : monday;
  };
  const weekStart = () => {
    const monday = startOfDay(mondayOf(localDay(now())));
    return Math.max(monday, closings.get('last') ?? 0);
  };

  function score(days: Map<string, number>): Pick<Member, 'xp' | 'days'> {
    const minutes = [...days.values()];
    const counted = minutes.filter((live) => live >= RULES.qualifyMinutes).length;
    const xp = minutes.reduce((sum, live) => sum + Math.min(RULES.dayCap, live), counted * RULES.dayBonus);
    return { xp, days: counted };
  }

  function rivals(tier: number, from: number, to: number): Member[] {
    const days = new Map<string, Map<string, number>>();
    for (let day = localDay(from); startOfDay(day) < to; day = addDays(day, 1)) {
      for (const { handle, startedAt, minutes } of rivalDays(startOfDay(day), tier)) {
        const live = Math.floor((Math.min(to, startedAt + minutes * 60_000) - startedAt) / 60_000);
        if (startedAt < from || live <= 0) continue;
        days.set(handle, (days.get(handle) ?? new Map<string, number>()).set(day, live));
      }
    }
    return [...days].map(([handle, own]) => ({ handle, ...score(own) }));
  }

  /** Of all who were live long enough between the two. */
  function standings(tier: number, from: number, to: number): Member[] {
    const here = [...places].flatMap(([accountId, place]): Member[] => {
      const [handle] = handles.of(accountId);
      if (handle === undefined || place.hasLeft || place.tier !== tier) return [];
      return [{ handle, accountId, ...score(streams.days(accountId, undefined, { from, to })) }];
    });
    return [...here, ...rivals(tier, from, to)]
      .filter(({ days }) => days > 0)
      .toSorted((one, other) => other.xp - one.xp);
  }

  const moving = (size: number) => Math.min(MOST_MOVING, Math.floor(size / 4));
  const promoted = (tier: number, size: number) => (tier < TIERS.length - 1 ? moving(size) : 0);
  const demoted = (tier: number, size: number) => (tier > 0 ? moving(size) : 0);

  /** The week's result, paid; null for one without a live day. */
  function close(accountId: string, { tier }: Place, from: number, to: number): Result | null {
    const members = standings(tier, from, to);
    const place = members.findIndex((member) => member.accountId === accountId);
    const own = members[place];
    if (!own) return null;
    const isUp = place < promoted(tier, members.length);
    const isDown = !isUp && place >= members.length - demoted(tier, members.length);
    const tokens = (RULES.placeTokens[place] ?? 0) + (isUp ? RULES.promoteTokens : 0);
    const week = new Date(from).toISOString();
    if (tokens > 0) purses.pay(accountId, 'league', { tokens }, `league ${week}`);
    return {
      week,
      result: isUp ? 'promoted' : isDown ? 'demoted' : 'stayed',
      rank: place + 1,
      tier,
      newTier: tier + (isUp ? 1 : isDown ? -1 : 0),
      xp: own.xp,
      tokens,
    };
  }

  /** Closes the weeks that have ended since somebody last asked. */
  function placeOf(accountId: string): Place {
    const place = places.get(accountId) ?? { tier: 0, hasLeft: false, since: weekStart(), last: null };
    places.set(accountId, place);
    while (place.since < weekStart()) {
      const end = weekEnd(place.since);
      place.last = close(accountId, place, place.since, end);
      place.tier = place.last?.newTier ?? place.tier;
      place.since = end;
    }
    store.save();
    return place;
  }

  function record(accountId: string) {
    for (const id of places.keys()) placeOf(id);
    const { tier, hasLeft, since, last } = placeOf(accountId);
    const members = standings(tier, since, now());
    const isIn = members.some((member) => member.accountId === accountId);
    const isKnown = handles.of(accountId).length > 0;
    const status = hasLeft ? 'optout' : !isKnown ? 'unverified' : isIn ? 'joined' : 'not-yet';
    return {
      ok: true,
      status,
      tier,
      tiers: TIERS,
      week: { endsAt: new Date(weekEnd(now())).toISOString() },
      group: isIn
        ? {
            size: members.length,
            promote: promoted(tier, members.length),
            demote: demoted(tier, members.length),
            members: members.map((member, index) => ({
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
    site: {
      'GET /api/league': signedIn((_, { id }) => ({ json: record(id) })),
      'POST /api/league': signedIn((call, { id }) => {
        const { action } = fieldsOf(call.json);
        if (action !== 'optout' && action !== 'optin') return { status: 400, json: { ok: false } };
        placeOf(id).hasLeft = action === 'optout';
        return { json: record(id) };
      }),
    },
    control: {
      /** Ends the league's week now, and pays; the next one runs until Monday. */
      closeLeagueWeek(): void {
        for (const id of places.keys()) placeOf(id);
        closings.set('last', now());
        store.save();
      },
      /** As if the account had typed its code into the chat of that stream. */
      proveHandle(email: string, handle: string): void {
        handles.give(handle, accounts.idOf(email));
      },
    },
  } satisfies Subject;
}
