import type { ServiceContext } from '../serviceContext.ts';
import type { Reward } from './wallets.ts';

/** How many tokens streamers earn. The launcher's shop shows these numbers. */
export const EARNINGS = { day: 20, week: 50, firstStream: 100, goalSet: 25 };

/** The rewards for streaks of different lengths, in weeks. Each reward is paid once. */
export const STREAK_REWARDS: readonly (Reward & { weeks: number })[] = [
  { weeks: 2, tokens: 40 },
  { weeks: 4, tokens: 100 },
  { weeks: 12, tokens: 200, item: 'title:unstoppable' },
  { weeks: 16, tokens: 300 },
  { weeks: 26, tokens: 500 },
];

/** Pays everything that the account's streams have earned and that hasn't been paid yet. */
export function payStreamRewards({ streams, goals, wallets }: ServiceContext, accountId: string): void {
  for (const day of streams.listLiveDays(accountId)) {
    wallets.payReward(accountId, 'first-stream', { tokens: EARNINGS.firstStream }, 'first-stream');
    wallets.payReward(accountId, 'day', { tokens: EARNINGS.day }, `day ${day}`);
  }
  const { bestStreak: best, weeks } = goals.getProgress(accountId);
  for (const { start, met } of weeks)
    if (met) wallets.payReward(accountId, 'week', { tokens: EARNINGS.week }, `week ${start}`);
  for (const { weeks, ...reward } of STREAK_REWARDS)
    if (best >= weeks) wallets.payReward(accountId, 'streak', reward, `streak ${weeks}`);
  if (wallets.getRank(accountId).id === 'legend')
    wallets.payReward(accountId, 'streak', { item: 'frame:legend' }, 'legend');
}
