import { expect, test } from 'vitest';
import { gift, streak } from '../../../tests/overlays/gifts.ts';
import type { LikeEvent } from '../../shared/records/live.ts';
import type { SoundEngineRule, SoundTrigger } from '../../shared/records/sounds.ts';
import { type SoundRuleMatcher, createSoundRuleMatcher } from './soundRuleMatcher.ts';

const rule = (trigger: SoundTrigger, cooldownMs = 0): SoundEngineRule => ({
  id: 'r',
  trigger,
  cooldownMs,
  volume: 1,
});
const like = (count: number, sender = 'mia'): LikeEvent => ({ count, totalLikeCount: 0, sender });
const likes =
  (...counts: number[]) =>
  (rules: SoundRuleMatcher) =>
    counts.forEach((count) => rules.handleLike(like(count)));

test.each<[string, SoundTrigger, (rules: SoundRuleMatcher) => void, number]>([
  ['likes that pass a goal', { type: 'likes', threshold: 30 }, likes(45, 15), 2],
  ['likes that pass two goals at once', { type: 'likes', threshold: 30 }, likes(70), 1],
  ['likes without a goal', { type: 'likes' }, likes(1, 1, 1), 3],
  [
    'each viewer by their own likes',
    { type: 'likesUser', threshold: 10 },
    (rules) => ['mia', '__proto__', 'mia'].forEach((sender) => rules.handleLike(like(6, sender))),
    1,
  ],
  [
    'every tenth follower',
    { type: 'followGoal', threshold: 10 },
    (rules) => Array.from({ length: 25 }, () => rules.handleFollow()),
    2,
  ],
  [
    'a gift at each step of its streak, and not at its end',
    { type: 'gift', giftId: 5655 },
    (rules) => streak(10).forEach(rules.handleGift),
    10,
  ],
  [
    'a single gift once, also when the end of the one before comes in between',
    { type: 'gift', giftId: 5655 },
    (rules) => {
      const [[first, end], [next]] = [streak(1, { groupId: 'a' }), streak(1, { groupId: 'b' })];
      [first, next, end].forEach(rules.handleGift);
    },
    2,
  ],
  [
    'a streak whose steps were lost at its end',
    { type: 'gift', giftId: 5655 },
    (rules) => streak(10).slice(-1).forEach(rules.handleGift),
    1,
  ],
  [
    'coins once the whole streak is worth them',
    { type: 'anygift', minCoins: 5 },
    (rules) => streak(10).forEach(rules.handleGift),
    1,
  ],
  [
    'any gift at each step, and its streak’s end not again',
    { type: 'anygift' },
    (rules) => streak(3).forEach(rules.handleGift),
    3,
  ],
  [
    'a gift sent under another id',
    { type: 'gift', giftId: 5655 },
    (rules) => rules.handleGift(gift({ giftId: 1, giftFamily: [1, 5655] })),
    1,
  ],
  ['no gift for a rule without one', { type: 'gift' }, (rules) => rules.handleGift(gift({ giftId: 0 })), 0],
])('plays for %s', (_, trigger, happens, times) => {
  let plays = 0;
  const rules = createSoundRuleMatcher(
    () => plays++,
    () => 0,
  );
  rules.configure({ rules: [rule(trigger)] });
  happens(rules);
  expect(plays).toBe(times);
});

test('a rule rests for its cooldown, also across a new configuration', () => {
  let now = 0;
  const at: number[] = [];
  const rules = createSoundRuleMatcher(
    () => at.push(now),
    () => now,
  );
  for (now of [0, 300, 400, 900]) {
    rules.configure({ rules: [rule({ type: 'follow' }, 400)] });
    rules.handleFollow();
  }
  expect(at).toEqual([0, 400, 900]);
});
