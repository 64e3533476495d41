import type { LocalServicesContext } from '../serviceContext.ts';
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
export function payStreamRewards({ streams, goals, wallets }: LocalServicesContext, accountId: string): void {
  for (const day of streams.listLiveDays(accountId)) {
    wallets.payRewardOnce(accountId, 'first-stream', { tokens: EARNINGS.firstStream }, 'first-stream');
    wallets.payRewardOnce(accountId, 'day', { tokens: EARNINGS.day }, `day ${day}`);
  }
  const { bestStreak: bestStreakWeeks, weeks } = goals.getProgress(accountId);
  for (const { start, met: hasMetGoal } of weeks)
    if (hasMetGoal) wallets.payRewardOnce(accountId, 'week', { tokens: EARNINGS.week }, `week ${start}`);
  for (const { weeks: requiredWeeks, ...reward } of STREAK_REWARDS)
    if (bestStreakWeeks >= requiredWeeks)
      wallets.payRewardOnce(accountId, 'streak', reward, `streak ${requiredWeeks}`);
  if (wallets.getRank(accountId).id === 'legend')
    wallets.payRewardOnce(accountId, 'streak', { item: 'frame:legend' }, 'legend');
}
