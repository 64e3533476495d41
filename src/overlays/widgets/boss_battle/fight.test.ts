import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type FightRecord, type FightRules, type Hit, bossFight, healthOf } from './fight.ts';

const RULES: FightRules = { hp: 1000, grow: 150, dmg: 'diamonds', likes: 0 };

const fight = (rules: Partial<FightRules> = {}) => {
  const records: FightRecord[] = [];
  const game = bossFight({ ...RULES, ...rules }, (record) => records.push(record));
  return {
    ...game,
    hits: () => records.filter((record): record is Hit => record.type === 'hit'),
    knockouts: () => records.flatMap((record) => (record.type === 'knockout' ? [record] : [])),
  };
};

test.each([
  [1000, 150, [1000, 1500, 2250, 3380, 5060, 7590, 11_400, 17_100]],
  [1234, 100, [1234, 1234, 1234]],
  [10, 150, [10, 15, 23, 34, 51]],
  [500_000_000, 150, [500_000_000, 750_000_000, 999_999_999, 999_999_999]],
])('bosses of %i health grow by %i %%', (hp, grow, expected) => {
  expect(expected.map((_, i) => healthOf({ hp, grow }, i + 1))).toEqual(expected);
  expect(healthOf({ hp, grow }, 5000)).toBe(grow === 100 ? hp : 999_999_999);
});

test.each([
  ['one gift for everything', 1000, [35_000], { isCrit: true, isOverkill: true, damage: 35_000 }],
  ['thrice what was left', 1000, [900, 300], { isOverkill: true }],
  ['too little for an overkill', 1000, [990, 200], { isOverkill: false, hp: 0 }],
  ['a tenth', 1000, [100], { isCrit: true, hp: 900 }],
  ['less than a tenth', 40_000, [100], { isCrit: false }],
  ['never below ten', 50, [9], { isCrit: false }],
  ['ten', 50, [10], { isCrit: true }],
])('a hit is critical or an overkill: %s', (_, hp, coins, expected) => {
  const game = fight({ hp });
  for (const each of coins) game.gift(gift({ coins: each }), 1);
  expect(game.hits().at(-1)).toMatchObject(expected);
  // Whatever was too much never reaches the next boss.
  expect(game.hp()).toBe(
    game.knockouts().length > 0 ? healthOf(RULES, 2) * (hp / 1000) : game.hits().at(-1)?.hp,
  );
});

test('a gift without a price deals 1, and so does every gift where only their number counts', () => {
  const game = fight();
  game.gift(gift({ coins: 0 }), 3);
  const counted = fight({ dmg: 'gifts' });
  counted.gift(gift({ coins: 500 }), 10);
  expect([game.hp(), counted.hp()]).toEqual([997, 990]);
});

test('likes strike by the hundred, and what is left over waits', () => {
  const game = fight({ likes: 5 });
  const like = (sender: string, count: number) => game.like({ sender, count, totalLikeCount: 0 });
  like('mia', 60);
  like('lou', 60);
  like('kim', 90);
  expect(game.hits()).toMatchObject([
    { who: 'lou', damage: 5, isLike: true, isCrit: false },
    { who: 'kim', damage: 5 },
  ]);
  like('mia', 90);
  expect(game.hits()).toHaveLength(3);
});

test('the knockout names who dealt most, the first of equals above, and the next boss knows nobody', () => {
  const game = fight();
  const hit = (sender: string, coins: number, test = false) => game.gift(gift({ sender, coins, test }), 1);
  for (const [who, coins] of [
    ['mia', 200],
    ['__proto__', 300],
    ['lou', 100],
    ['kim', 100],
    ['mia', 100],
  ] as const) {
    hit(who, coins);
  }
  game.gift(gift({ sender: '', nickname: '', coins: 100 }), 1);
  hit('lou', 100, true);
  expect(game.knockouts()).toMatchObject([{ level: 1, who: 'lou', isTest: true }]);
  expect(game.knockouts()[0]?.top.map(({ who, damage }) => [who, damage])).toEqual([
    ['mia', 300],
    ['__proto__', 300],
    ['lou', 200],
  ]);
  hit('kim', 1500);
  expect(game.knockouts()[1]).toMatchObject({ level: 2, isTest: false, top: [{ who: 'kim', damage: 1500 }] });
  expect([game.level(), game.hp()]).toEqual([3, 2250]);
});

test.each([
  ['the same boss', RULES, { level: 1, max: 1000, hp: 600 }],
  ['more health', { ...RULES, hp: 5000 }, { level: 1, max: 5000, hp: 4600 }],
  ['less than he has lost: the next one', { ...RULES, hp: 300 }, { level: 2, max: 450, hp: 450 }],
])('another page goes on with %s, and nobody is knocked out for it', (_, rules, expected) => {
  const old = fight();
  old.gift(gift({ coins: 400 }), 1);
  const game = fight(rules);
  game.goOn(old.tell());
  expect({ level: game.level(), max: game.max(), hp: game.hp() }).toEqual(expected);
  expect(game.knockouts()).toEqual([]);
  game.gift(gift({ sender: 'mia', coins: 5000 }), 1);
  expect(game.knockouts()[0]?.top.map(({ who }) => who)).toEqual(
    expected.level === 1 ? ['mia', 'kayla'] : ['mia'],
  );
});
