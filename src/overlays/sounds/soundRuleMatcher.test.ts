/*
 * Drives a rule matcher through its public methods and looks only at how often, or when, it calls
 * `play`. The table gives each case a new matcher with one rule, no cooldown and a clock that
 * stands still, so that only counts and streaks decide. The last test moves the clock by hand to
 * check the cooldown.
 */
import { expect, test } from 'vitest';
import { gift, streak } from '../../../tests/overlays/gifts.ts';
import type { SoundEngineRule, SoundTrigger } from '../../shared/records/sounds.ts';
import { type SoundRuleMatcher, createSoundRuleMatcher } from './soundRuleMatcher.ts';

/**
 * The id is the same each time, so the matcher recognizes the rule when the last test sets it
 * again.
 */
const rule = (trigger: SoundTrigger, cooldownMs = 0): SoundEngineRule => ({
  id: 'r',
  trigger,
  cooldownMs,
  volume: 1,
});
/**
 * Sends one event per count, all from the same viewer. `likes(45, 15)` brings the total to 45 and
 * then 60, which reaches 30 and 60: two plays.
 */
const likes =
  (...counts: number[]) =>
  (rules: SoundRuleMatcher) =>
    counts.forEach((count) => rules.countEvents('tiktok:like', { count, sender: 'mia' }));

// The columns are the title, the trigger, the events to send and the expected number of plays.
test.each<[string, SoundTrigger, (rules: SoundRuleMatcher) => void, number]>([
  [
    'a rule for every 30 likes plays whenever the total reaches a multiple',
    { type: 'likes', threshold: 30 },
    likes(45, 15),
    2,
  ],
  [
    'likes that reach two multiples at once play the sound once',
    { type: 'likes', threshold: 30 },
    likes(70),
    1,
  ],
  ['without a threshold, every like plays the sound', { type: 'likes' }, likes(1, 1, 1), 3],
  [
    'a rule for the likes of one viewer counts them separately',
    { type: 'likesUser', threshold: 10 },
    (rules) =>
      ['mia', '__proto__', 'mia'].forEach((sender) => rules.countEvents('tiktok:like', { count: 6, sender })),
    1,
  ],
  [
    'a rule for every tenth follower plays twice for 25',
    { type: 'followGoal', threshold: 10 },
    (rules) => Array.from({ length: 25 }, () => rules.countEvents('tiktok:follow', { sender: 'mia' })),
    2,
  ],
  [
    'a rule for a gift plays for each gift of a streak, but not for the closing event',
    { type: 'gift', giftId: 5655 },
    (rules) => streak(10).forEach(rules.handleGift),
    10,
  ],
  [
    'a single gift plays once, even if the closing event of the previous one comes in between',
    { type: 'gift', giftId: 5655 },
    (rules) => {
      // `first` and `end` belong to group "a", and `next` opens group "b" before "a" is closed.
      const [[first, end], [next]] = [streak(1, { groupId: 'a' }), streak(1, { groupId: 'b' })];
      [first, next, end].forEach(rules.handleGift);
    },
    2,
  ],
  [
    'if all events of a streak but the closing one were lost, that one plays the sound',
    { type: 'gift', giftId: 5655 },
    (rules) => streak(10).slice(-1).forEach(rules.handleGift),
    1,
  ],
  [
    'a minimum value counts for the whole streak',
    { type: 'anygift', minCoins: 5 },
    (rules) => streak(10).forEach(rules.handleGift),
    1,
  ],
  [
    'a rule for any gift plays for each gift of a streak, but not for the closing event',
    { type: 'anygift' },
    (rules) => streak(3).forEach(rules.handleGift),
    3,
  ],
  [
    'a gift that TikTok sends with another id counts, too',
    { type: 'gift', giftId: 5655 },
    (rules) => rules.handleGift(gift({ giftId: 1, giftFamily: [1, 5655] })),
    1,
  ],
  [
    'a rule without a chosen gift never plays',
    { type: 'gift' },
    (rules) => rules.handleGift(gift({ giftId: 0 })),
    0,
  ],
])('%s', (_, trigger, sendEvents, times) => {
  let plays = 0;
  const rules = createSoundRuleMatcher(
    () => plays++,
    () => 0,
  );
  // The rules must be set before the events are sent, since a matcher without rules only counts.
  rules.configure({ rules: [rule(trigger)] });
  sendEvents(rules);
  expect(plays).toBe(times);
});

test('during its cooldown, a rule doesn’t play, even if the rules are set again', () => {
  let now = 0;
  const playedAt: number[] = [];
  const rules = createSoundRuleMatcher(
    () => playedAt.push(now),
    () => now,
  );
  // The loop assigns the outer `now`, which the matcher's clock reads.
  for (now of [0, 300, 400, 900]) {
    rules.configure({ rules: [rule({ type: 'follow' }, 400)] });
    rules.countEvents('tiktok:follow', { sender: 'mia' });
  }
  // At 300, only 300 of the 400 ms have passed. At 400 the cooldown is just over, which also shows
  // that the blocked follow didn't extend it.
  expect(playedAt).toEqual([0, 400, 900]);
});
