import type { Ground } from '../ground.ts';
import type { Reward } from './purses.ts';

/** Tokens for what streamers do, as the shop tells it. */
export const EARN = { day: 20, week: 50, firstStream: 100, goalSet: 25 };

/** What a streak of so many weeks brings, once. */
export const MILESTONES: readonly (Reward & { weeks: number })[] = [
  { weeks: 2, tokens: 40 },
  { weeks: 4, tokens: 100 },
  { weeks: 12, tokens: 200, item: 'title:unstoppable' },
  { weeks: 16, tokens: 300 },
  { weeks: 26, tokens: 500 },
];

/** Pays what the account's streams have earned since the last time. */
export function payForStreams({ streams, goals, purses }: Ground, accountId: string): void {
  for (const day of streams.liveDays(accountId)) {
    purses.pay(accountId, 'first-stream', { tokens: EARN.firstStream }, 'first-stream');
    purses.pay(accountId, 'day', { tokens: EARN.day }, `day ${day}`);
  }
  const { best, all } = goals.weeksOf(accountId);
  for (const { start, met } of all)
    if (met) purses.pay(accountId, 'week', { tokens: EARN.week }, `week ${start}`);
  for (const { weeks, ...reward } of MILESTONES)
    if (best >= weeks) purses.pay(accountId, 'streak', reward, `streak ${weeks}`);
  if (purses.rankOf(accountId).id === 'legend')
    purses.pay(accountId, 'streak', { item: 'frame:legend' }, 'legend');
}
