import { amountOf, fieldsOf, isRecord, listOf, recordsOf, textOf } from '../../../../shared/fields.ts';
import type { TextKey, Translator } from '../../i18n/index.ts';
import { createAccountRecord, useAccountRecord } from '../account/accountRecord.ts';

export interface LeagueMember {
  handle: string;
  /** 1 is the first. */
  rank: number;
  you: boolean;
  xp: number;
  /** That counted this week. */
  days: number;
}

export interface LeagueResult {
  /** A name for the week. */
  week: string;
  result: 'promoted' | 'demoted' | 'stayed';
  rank: number;
  /** During that week, and since. */
  tier: number;
  newTier: number;
  xp: number;
  tokens: number;
}

export interface LeagueRecord {
  /** `not-yet`: too little time live this week. `unverified`: no TikTok name is proved. `optout`: has left. */
  status: 'joined' | 'not-yet' | 'unverified' | 'optout';
  tier: number;
  /** From the lowest to the highest. */
  tiers: readonly string[];
  /** When the week ends, in ms. */
  endsAt: number;
  group: { size: number; promote: number; demote: number; members: readonly LeagueMember[] } | null;
  rules: {
    qualifyMinutes: number;
    dayCap: number;
    dayBonus: number;
    /** Whether places pay tokens at all. */
    tokens: boolean;
    placeTokens: readonly number[];
    promoteTokens: number;
  };
  /** Of the last week. */
  last: LeagueResult | null;
}

const STATUSES = ['joined', 'not-yet', 'unverified', 'optout'] as const;
const RESULTS = ['promoted', 'demoted', 'stayed'] as const;
const oneOf = <Word extends string>(words: readonly Word[], raw: unknown) =>
  words.find((word) => word === raw);

function readResult(raw: unknown): LeagueResult | null {
  const { week, result, rank, tier, newTier, xp, tokens } = fieldsOf(raw);
  const outcome = oneOf(RESULTS, result);
  const name = textOf(week);
  if (!name || !outcome) return null;
  return {
    week: name,
    result: outcome,
    rank: amountOf(rank),
    tier: amountOf(tier),
    newTier: amountOf(newTier),
    xp: amountOf(xp),
    tokens: amountOf(tokens),
  };
}

/** Null for a reply that is no record. */
export function readLeague(reply: unknown): LeagueRecord | null {
  const { ok, status, week, tiers, tier, group, rules, last } = fieldsOf(reply);
  if (ok !== true || typeof status !== 'string' || !isRecord(week) || !Array.isArray(tiers)) return null;
  const { qualifyMinutes, dayCap, dayBonus, tokens, placeTokens, promoteTokens } = fieldsOf(rules);
  return {
    status: oneOf(STATUSES, status) ?? 'not-yet',
    tier: amountOf(tier),
    tiers: tiers.filter((name) => typeof name === 'string'),
    endsAt: Date.parse(textOf(week.endsAt) ?? '') || 0,
    group: isRecord(group)
      ? {
          size: amountOf(group.size),
          promote: amountOf(group.promote),
          demote: amountOf(group.demote),
          members: recordsOf(group.members).map(({ handle, rank, you, xp, days }) => ({
            handle: textOf(handle) ?? '',
            rank: amountOf(rank),
            you: you === true,
            xp: amountOf(xp),
            days: amountOf(days),
          })),
        }
      : null,
    rules: {
      qualifyMinutes: amountOf(qualifyMinutes),
      dayCap: amountOf(dayCap),
      dayBonus: amountOf(dayBonus),
      tokens: tokens === true,
      placeTokens: listOf(placeTokens).map(amountOf),
      promoteTokens: amountOf(promoteTokens),
    },
    last: readResult(last),
  };
}

const record = createAccountRecord({ path: () => '/api/league', freshMs: 120_000, read: readLeague });

/** No record until it has come. */
export const useLeague = () => useAccountRecord(record);
export const loadLeague = record.load;

/** Answers whether it went through. */
export async function setLeagueMembership(leave: boolean): Promise<boolean> {
  const isApplied = ({ status }: LeagueRecord) => (status === 'optout') === leave;
  return (await record.post({ action: leave ? 'optout' : 'optin' }, { isApplied })).ok;
}

/** "Bronze" */
export function leagueTierName(t: Translator, tiers: readonly string[], index: number): string {
  const name = tiers[index] ?? 'bronze';
  const key = `league.tiers.${name}`;
  return /^\w+$/.test(name) && t.has(key) ? t(key) : name;
}

/** How last week ended, in one sentence. */
export function leagueResultLine(t: Translator, tiers: readonly string[], last: LeagueResult): string {
  const from = leagueTierName(t, tiers, last.tier);
  const to = leagueTierName(t, tiers, last.newTier);
  return t(`league.last.${last.result}` satisfies TextKey, { rank: last.rank, from, to });
}

const DAY_MS = 86_400_000;
export const leagueDaysLeft = ({ endsAt }: LeagueRecord, now = Date.now()) =>
  Math.max(0, Math.ceil((endsAt - now) / DAY_MS));
