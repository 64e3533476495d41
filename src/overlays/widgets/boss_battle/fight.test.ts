/*
 * Checks the rules of the fight by feeding in gifts and likes, then comparing the reported events
 * and the remaining health. Tests of a running fight create their own one, so no state passes
 * between them. Nothing has to be awaited, because a fight reports its events before the call that
 * caused them returns.
 */
import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type FightEvent, type FightRules, type Hit, createFight, getBossHp } from './fight.ts';

/**
 * With `likes: 0`, likes deal no damage unless a test overrides it.
 */
const RULES: FightRules = { hp: 1000, grow: 150, dmg: 'diamonds', likes: 0 };

const createTestFight = (rules: Partial<FightRules> = {}) => {
  const events: FightEvent[] = [];
  const fight = createFight({ ...RULES, ...rules }, (event) => events.push(event));
  return {
    ...fight,
    // The list is filtered at each call, so a second call also finds hits that came in between.
    hits: () => events.filter((event): event is Hit => event.type === 'hit'),
    knockouts: () => events.flatMap((event) => (event.type === 'knockout' ? [event] : [])),
  };
};

// Each health is computed from the first boss, not from the rounded one before: the fifth is 1000
// × 1.5⁴ = 5062.5, rounded to 5060, whereas 3380 × 1.5 would give 5070. At 100 % growth, 1234
// stays unrounded.
test.each([
  [1000, 150, [1000, 1500, 2250, 3380, 5060, 7590, 11_400, 17_100]],
  [1234, 100, [1234, 1234, 1234]],
  [10, 150, [10, 15, 23, 34, 51]],
  [500_000_000, 150, [500_000_000, 750_000_000, 999_999_999, 999_999_999]],
])('the first boss has %i health, and each further one %i %% of the one before', (hp, grow, expected) => {
  expect(expected.map((_, i) => getBossHp({ hp, grow }, i + 1))).toEqual(expected);
  // At level 5000 the power overflows to Infinity, which the upper limit must still catch.
  expect(getBossHp({ hp, grow }, 5000)).toBe(grow === 100 ? hp : 999_999_999);
});

// An overkill needs three times the remaining health and a quarter of the full health. After 900
// of 1000, a hit of 300 meets both (300 and 250); after 990, a hit of 200 exceeds 30 but misses
// 250. A critical hit needs a tenth of the full health, but at least 10, so 9 of 50 isn't enough.
test.each([
  [
    'a gift that is worth more than all health',
    1000,
    [35_000],
    { isCrit: true, isOverkill: true, damage: 35_000 },
  ],
  ['three times the remaining health', 1000, [900, 300], { isOverkill: true }],
  ['less than a quarter of the full health', 1000, [990, 200], { isOverkill: false, hp: 0 }],
  ['a tenth of the full health', 1000, [100], { isCrit: true, hp: 900 }],
  ['less than a tenth of the full health', 40_000, [100], { isCrit: false }],
  ['a tenth of the full health, but less than 10', 50, [9], { isCrit: false }],
  ['10 damage', 50, [10], { isCrit: true }],
])('a hit is critical or an overkill: %s', (_, hp, coins, expected) => {
  const fight = createTestFight({ hp });
  for (const giftCoins of coins) fight.addGift(gift({ coins: giftCoins }), 1);
  expect(fight.hits().at(-1)).toMatchObject(expected);
  // Damage that the boss didn't need isn't passed on to the next one.
  expect(fight.hp()).toBe(
    fight.knockouts().length > 0 ? getBossHp(RULES, 2) * (hp / 1000) : fight.hits().at(-1)?.hp,
  );
});

test('a gift without a price deals 1 damage, and so does every gift if only their number counts', () => {
  const fight = createTestFight();
  // Damage is at least the number of gifts, so three free ones deal 3. In the other fight, the 500
  // coins are ignored and 10 gifts deal 10.
  fight.addGift(gift({ coins: 0 }), 3);
  const countingFight = createTestFight({ dmg: 'gifts' });
  countingFight.addGift(gift({ coins: 500 }), 10);
  expect([fight.hp(), countingFight.hp()]).toEqual([997, 990]);
});

test('every 100 likes are a hit, and the remaining likes count towards the next one', () => {
  const fight = createTestFight({ likes: 5 });
  const like = (sender: string, count: number) => fight.addLikes({ sender, count, totalLikeCount: 0 });
  // The sum goes 60, 120, 110: lou completes the first hundred and leaves 20, kim the second and
  // leaves 10. Whoever completes a hundred gets the whole hit.
  like('mia', 60);
  like('lou', 60);
  like('kim', 90);
  expect(fight.hits()).toMatchObject([
    { who: 'lou', damage: 5, isLike: true, isCrit: false },
    { who: 'kim', damage: 5 },
  ]);
  // 10 + 90 is exactly 100, which already counts as a hit.
  like('mia', 90);
  expect(fight.hits()).toHaveLength(3);
});

test('a knockout names the viewers with the most damage, and the next boss starts without any', () => {
  const fight = createTestFight();
  const hit = (sender: string, coins: number, test = false) =>
    fight.addGift(gift({ sender, coins, test }), 1);
  // These gifts deal 800 in total. The handle `__proto__` would misbehave as a key of a plain
  // object, and must be ranked like any other.
  for (const [who, coins] of [
    ['mia', 200],
    ['__proto__', 300],
    ['lou', 100],
    ['kim', 100],
    ['mia', 100],
  ] as const) {
    hit(who, coins);
  }
  // A gift without any name lowers the health to 100, but is credited to nobody.
  fight.addGift(gift({ sender: '', nickname: '', coins: 100 }), 1);
  // Takes exactly the last 100 health. Only this final gift decides `isTest`.
  hit('lou', 100, true);
  expect(fight.knockouts()).toMatchObject([{ level: 1, who: 'lou', isTest: true }]);
  expect(fight.knockouts()[0]?.topAttackers.map(({ who, damage }) => [who, damage])).toEqual([
    ['mia', 300],
    ['__proto__', 300],
    ['lou', 200],
  ]);
  // The second boss has 1500 health, so this one gift is enough, and the third starts with 2250.
  hit('kim', 1500);
  expect(fight.knockouts()[1]).toMatchObject({
    level: 2,
    isTest: false,
    topAttackers: [{ who: 'kim', damage: 1500 }],
  });
  expect([fight.level(), fight.hp()]).toEqual([3, 2250]);
});

// The lost health is saved, not the remaining health: 400 lost leaves 600 of 1000 or 4600 of 5000.
// With only 300, the boss would be at -100, so the next one starts with 300 × 1.5 = 450.
test.each([
  ['the same boss', RULES, { level: 1, max: 1000, hp: 600 }],
  ['the same boss with more health', { ...RULES, hp: 5000 }, { level: 1, max: 5000, hp: 4600 }],
  [
    'the next boss, if the first one has already lost more than its new health',
    { ...RULES, hp: 300 },
    { level: 2, max: 450, hp: 450 },
  ],
])('a new page continues with %s, without a knockout', (_, rules, expected) => {
  const oldFight = createTestFight();
  oldFight.addGift(gift({ coins: 400 }), 1);
  const fight = createTestFight(rules);
  fight.restore(oldFight.save());
  expect({ level: fight.level(), max: fight.max(), hp: fight.hp() }).toEqual(expected);
  expect(fight.knockouts()).toEqual([]);
  // 5000 is enough for each of these bosses. The earlier 400 damage is ranked second only if the
  // first boss is still there.
  fight.addGift(gift({ sender: 'mia', coins: 5000 }), 1);
  expect(fight.knockouts()[0]?.topAttackers.map(({ who }) => who)).toEqual(
    expected.level === 1 ? ['mia', 'kayla'] : ['mia'],
  );
});
