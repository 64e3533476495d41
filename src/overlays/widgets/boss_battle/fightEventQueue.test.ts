/*
 * Checks the two buffers between the fight and the screen, using events from a real fight. The
 * queue must drop a whole boss when too many knockouts wait, and the collector must merge hits
 * into one batch and be empty afterwards.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { createFightEventQueue } from './fightEventQueue.ts';
import { createHitCollector } from './hitCollector.ts';
import { type FightEvent, type Hit, createFight } from './fight.ts';

/**
 * With 100 % growth every boss has 100 health, so one gift of 100 coins is a hit and a knockout.
 */
const RULES = { hp: 100, grow: 100, dmg: 'diamonds', likes: 10 };

test.each([
  ['while a knockout plays', 1, [3, 4, 5, 6, 7, 8, 9, 10]],
  ['while the oldest of these bosses arrives', 2, [2, 4, 5, 6, 7, 8, 9, 10]],
])('the boss that has waited longest is skipped %s', (_, shownLevel, expected) => {
  const backlog = createFightEventQueue();
  const fight = createFight(RULES, (event) => {
    // Bosses 2 to 10 are queued. Their nine knockouts exceed the limit of eight by one, so one
    // boss is dropped: 2, or 3 if 2 is on screen.
    if (event.level > 1) backlog.add(event, shownLevel);
  });
  for (let i = 0; i < 10; i++) fight.addGift(gift({ coins: 100 }), 1);
  expect(backlog.countKnockouts()).toBe(8);
  expect(backlog.getNextBossLevel(1)).toBe(expected[0]);
  const shownEvents: FightEvent[] = [];
  for (let event = backlog.takeNext(); event; event = backlog.takeNext()) shownEvents.push(event);
  expect(shownEvents.filter(({ type }) => type === 'knockout').map(({ level }) => level)).toEqual(expected);
  // Eight bosses with a hit and a knockout each.
  expect(shownEvents).toHaveLength(16);
  expect(backlog.getNextBossLevel(10)).toBe(11);
});

test('the hits of a viewer are added up, and only the four highest sums are shown', () => {
  const hitCollector = createHitCollector();
  const fight = createFight({ ...RULES, hp: 1000 }, (event) => hitCollector.add(event as Hit));
  for (const [sender, coins] of [
    ['mia', 60],
    ['lou', 20],
    ['kim', 5],
    ['leo', 7],
    ['mia', 60],
    ['eva', 9],
  ] as const) {
    fight.addGift(gift({ sender, coins }), 1);
  }
  // mia's two hits of 60 aren't critical alone, but their sum of 120 reaches a tenth of 1000.
  // kim's 5 isn't listed, yet it counts in the health: 1000 - 161 = 839.
  const { hits, ...rest } = hitCollector.takeBatch(1000) ?? {};
  expect(hits?.map(({ who, damage, isCrit }) => [who, damage, isCrit])).toEqual([
    ['mia', 120, true],
    ['lou', 20, false],
    ['eva', 9, false],
    ['leo', 7, false],
  ]);
  expect(rest).toEqual({ hp: 839, isBig: true, isOnlyLikes: false });
  // 50 hundreds at 10 each deal 500, which isn't big, because likes are never critical.
  fight.addLikes({ sender: 'mia', count: 5000, totalLikeCount: 0 });
  expect(hitCollector.takeBatch(1000)).toMatchObject({
    isBig: false,
    isOnlyLikes: true,
    hits: [{ damage: 500 }],
  });
  expect(hitCollector.takeBatch(1000)).toBeUndefined();
});
