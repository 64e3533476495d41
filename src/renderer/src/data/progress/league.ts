import {
  asNonNegativeNumber,
  asRecord,
  isRecord,
  asList,
  asRecords,
  asText,
} from '../../../../shared/fields.ts';
import type { TextKey, Translator } from '../../i18n/index.ts';
import { createAccountDataStore, useAccountData } from '../account/accountDataStore.ts';

/** A streamer in the same league group. */
export interface LeagueMember {
  handle: string;
  /** The position in the group, from 1. */
  rank: number;
  /** Whether this is the signed-in streamer. */
  you: boolean;
  xp: number;
  /** The number of live days that count for this week. */
  days: number;
}

/** The streamer's result in last week's league. */
export interface LeagueResult {
  /** The week's id. */
  week: string;
  result: 'promoted' | 'demoted' | 'stayed';
  rank: number;
  /** The tier during that week. `newTier` is the one after it. */
  tier: number;
  newTier: number;
  xp: number;
  tokens: number;
}

/** The streamers who compete with each other this week. */
interface LeagueGroup {
  size: number;
  /** How many streamers move to a higher tier at the end of the week. */
  promote: number;
  /** How many streamers move to a lower tier. */
  demote: number;
  members: readonly LeagueMember[];
}

type Xp = number;
type Tokens = number;

interface LeagueRules {
  /** How many minutes the streamer must be live for a day to count. */
  qualifyMinutes: number;
  /** The most XP that a streamer gets for one day. */
  dayCap: Xp;
  /** The extra XP for each day that counts. */
  dayBonus: Xp;
  /** Whether streamers can win tokens. */
  tokens: boolean;
  /** The tokens for the first places. */
  placeTokens: readonly Tokens[];
  /** The tokens for reaching a higher tier. */
  promoteTokens: Tokens;
}

/** The league in which the streamer competes this week. */
export interface LeagueRecord {
  /**
   * "not-yet": the streamer hasn't been live long enough this week. "unverified": they have no verified
   * TikTok name. "optout": they have left the league.
   */
  status: 'joined' | 'not-yet' | 'unverified' | 'optout';
  tier: number;
  /** The tiers' ids, from the lowest to the highest. */
  tiers: readonly string[];
  /** When the week ends, in ms. */
  endsAt: number;
  group: LeagueGroup | null;
  rules: LeagueRules;
  /** Last week's result. */
  last: LeagueResult | null;
}

const STATUSES = ['joined', 'not-yet', 'unverified', 'optout'] as const;
const RESULTS = ['promoted', 'demoted', 'stayed'] as const;
const findOption = <Option extends string>(options: readonly Option[], raw: unknown) =>
  options.find((option) => option === raw);

function readResult(raw: unknown): LeagueResult | null {
  const { week, result, rank, tier, newTier, xp, tokens } = asRecord(raw);
  const knownResult = findOption(RESULTS, result);
  const name = asText(week);
  if (!name || !knownResult) return null;
  return {
    week: name,
    result: knownResult,
    rank: asNonNegativeNumber(rank),
    tier: asNonNegativeNumber(tier),
    newTier: asNonNegativeNumber(newTier),
    xp: asNonNegativeNumber(xp),
    tokens: asNonNegativeNumber(tokens),
  };
}

/** Reads the league in the web service's reply. Null if it contains none. */
export function readLeague(reply: unknown): LeagueRecord | null {
  const { ok, status, week, tiers, tier, group, rules, last } = asRecord(reply);
  if (ok !== true || typeof status !== 'string' || !isRecord(week) || !Array.isArray(tiers)) return null;
  const { qualifyMinutes, dayCap, dayBonus, tokens, placeTokens, promoteTokens } = asRecord(rules);
  return {
    status: findOption(STATUSES, status) ?? 'not-yet',
    tier: asNonNegativeNumber(tier),
    tiers: tiers.filter((name) => typeof name === 'string'),
    endsAt: Date.parse(asText(week.endsAt) ?? '') || 0,
    group: isRecord(group)
      ? {
          size: asNonNegativeNumber(group.size),
          promote: asNonNegativeNumber(group.promote),
          demote: asNonNegativeNumber(group.demote),
          members: asRecords(group.members).map(({ handle, rank, you, xp, days }) => ({
            handle: asText(handle) ?? '',
            rank: asNonNegativeNumber(rank),
            you: you === true,
            xp: asNonNegativeNumber(xp),
            days: asNonNegativeNumber(days),
          })),
        }
      : null,
    rules: {
      qualifyMinutes: asNonNegativeNumber(qualifyMinutes),
      dayCap: asNonNegativeNumber(dayCap),
      dayBonus: asNonNegativeNumber(dayBonus),
      tokens: tokens === true,
      placeTokens: asList(placeTokens).map(asNonNegativeNumber),
      promoteTokens: asNonNegativeNumber(promoteTokens),
    },
    last: readResult(last),
  };
}

const leagueStore = createAccountDataStore({
  path: () => '/api/league',
  maxAgeMs: 120_000,
  parseReply: readLeague,
});

/** The streamer's league. `data` is null until it has been loaded. */
export const useLeague = () => useAccountData(leagueStore);
export const loadLeague = leagueStore.load;

/** Leaves the league or joins it again. Returns whether that worked. */
export async function setLeagueMembership(isLeaving: boolean): Promise<boolean> {
  const isApplied = ({ status }: LeagueRecord) => (status === 'optout') === isLeaving;
  return (await leagueStore.post({ action: isLeaving ? 'optout' : 'optin' }, { isApplied })).ok;
}

/** The translated name of a tier, e.g. "Bronze". */
export function leagueTierName(t: Translator, tierIds: readonly string[], tierIndex: number): string {
  const name = tierIds[tierIndex] ?? 'bronze';
  const key = `league.tiers.${name}`;
  return /^\w+$/.test(name) && t.has(key) ? t(key) : name;
}

/** Describes last week's result in a sentence. */
export function leagueResultLine(
  t: Translator,
  tierIds: readonly string[],
  lastResult: LeagueResult,
): string {
  const previousTierName = leagueTierName(t, tierIds, lastResult.tier);
  const newTierName = leagueTierName(t, tierIds, lastResult.newTier);
  return t(`league.last.${lastResult.result}` satisfies TextKey, {
    rank: lastResult.rank,
    from: previousTierName,
    to: newTierName,
  });
}

const DAY_MS = 86_400_000;
export const leagueDaysLeft = ({ endsAt: weekEndsAt }: LeagueRecord, now = Date.now()) =>
  Math.max(0, Math.ceil((weekEndsAt - now) / DAY_MS));
