/*
 * Feeds real fights into the two collectors between the fight and the screen: `backlog`, which
 * drops a boss when too many knockouts wait, and `blowsOfABeat`, which sums up hits for each
 * viewer.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { backlog } from './backlog.ts';
import { blowsOfABeat } from './blows.ts';
import { type FightRecord, type Hit, bossFight } from './fight.ts';

const RULES = { hp: 100, grow: 100, dmg: 'diamonds', likes: 10 };

test.each([
  ['while a knockout plays', 1, [3, 4, 5, 6, 7, 8, 9, 10]],
  ['while the oldest of them comes in', 2, [2, 4, 5, 6, 7, 8, 9, 10]],
])('the boss who has waited longest is left out, %s', (_, onStage, expected) => {
  const waiting = backlog();
  const fight = bossFight(RULES, (record) => {
    // The first boss is not queued, so knockouts 2 to 10 go in, and the ninth passes the limit of
    // eight. Level 2 is dropped, or level 3 when 2 is on stage.
    if (record.level > 1) waiting.add(record, onStage);
  });
  for (let i = 0; i < 10; i++) fight.gift(gift({ coins: 100 }), 1);
  expect(waiting.knockouts()).toBe(8);
  expect(waiting.levelAfter(1)).toBe(expected[0]);
  const seen: FightRecord[] = [];
  for (let next = waiting.take(); next; next = waiting.take()) seen.push(next);
  expect(seen.filter(({ type }) => type === 'knockout').map(({ level }) => level)).toEqual(expected);
  expect(seen).toHaveLength(16);
  // With nothing left waiting, the next level is simply one more.
  expect(waiting.levelAfter(10)).toBe(11);
});

test('one beat gives each viewer one number, four at most', () => {
  const beat = blowsOfABeat();
  // The cast holds because 1000 hp outlast the 661 damage dealt here, so no knockout comes.
  const fight = bossFight({ ...RULES, hp: 1000 }, (record) => beat.add(record as Hit));
  for (const [sender, coins] of [
    ['mia', 60],
    ['lou', 20],
    ['kim', 5],
    ['leo', 7],
    ['mia', 60],
    ['eva', 9],
  ] as const) {
    fight.gift(gift({ sender, coins }), 1);
  }
  const { blows, ...rest } = beat.take(1000) ?? {};
  expect(blows?.map(({ who, damage, isCrit }) => [who, damage, isCrit])).toEqual([
    ['mia', 120, true],
    ['lou', 20, false],
    ['eva', 9, false],
    ['leo', 7, false],
  ]);
  // All 161 damage is taken off, also kim's 5, which got no number as the fifth largest.
  expect(rest).toEqual({ hp: 839, isBig: true, isOnlyLikes: false });
  fight.like({ sender: 'mia', count: 5000, totalLikeCount: 0 });
  // 5000 likes at 10 for each damage make 500, yet a sum of likes is not raised to a critical hit.
  expect(beat.take(1000)).toMatchObject({ isBig: false, isOnlyLikes: true, blows: [{ damage: 500 }] });
  expect(beat.take(1000)).toBeUndefined();
});
