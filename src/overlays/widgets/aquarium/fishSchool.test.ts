/*
 * Follows creatures through the tank: falling in, swimming, growing, making room and leaving.
 * Apart from the check of coin tiers, the tests build a small tank, hand it gifts and then look at
 * its creatures or the recorded splashes. Time moves only through `pass`, so gifts given in a row
 * arrive at the same moment.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { createFishSchool } from './fishSchool.ts';
import { SPECIES, tierOf } from './species.ts';
import { SURFACE_Y, swimArea } from './tank.ts';

/**
 * The seeded random numbers and the flat surface make a failure repeatable.
 */
const createTank = (max = 24) => {
  const splashes: number[] = [];
  const tank = createFishSchool({
    maxCreatures: max,
    hasNames: true,
    surfaceAt: () => SURFACE_Y,
    onSplash: (_, width) => splashes.push(width),
    random: seedFrom('tank'),
  });
  const give = (key: string, tier = 0, isTest = false) =>
    tank.handleGift({ key, name: `@${key}`, tier, test: isTest }).change;
  // Runs whole frames and rounds up: `pass(0.02)` asks for 1.2 frames and gets two.
  const pass = (seconds: number) => {
    for (let i = 0; i < seconds * 60; i++) tank.update(1 / 60);
  };
  const keys = () => tank.creatures().flatMap(({ key, state }) => (state === 'leave' ? [] : key));
  return { ...tank, splashes, give, pass, keys };
};

test.each([
  [0, 'clown'],
  [9, 'clown'],
  [10, 'tang'],
  [998, 'turtle'],
  [30_000, 'whale'],
])('%i coins make a %s', (coins, id) => expect(SPECIES[tierOf(coins)]?.id).toBe(id));

test('each creature falls in with one splash, stays in its area and looks where it swims', () => {
  const tank = createTank(60);
  for (let i = 0; i < 60; i++) tank.give(`viewer${i}`, i % 8);
  tank.pass(4);
  expect(tank.splashes).toHaveLength(60);
  for (let second = 0; second < 60; second++) {
    tank.pass(1);
    for (const { species, x, y, vx, dir, flipP, state } of tank.creatures()) {
      const { left, right, top, bottom } = swimArea(species, true);
      expect(state).toBe('swim');
      expect(x >= left && x <= right && y >= top && y <= bottom).toBe(true);
      // Species with `octo` don't turn. Others turn when `vx * dir` falls below -9, so -30 leaves
      // some slack.
      if (species.octo) expect(dir).toBe(1);
      else if (flipP === 1) expect(vx * dir).toBeGreaterThan(-30);
    }
  }
  const widths = tank.creatures().map(({ species }) => species.w);
  expect(widths).toEqual([...widths].sort((a, b) => b - a));
});

test('a full tank loses its smallest creature, which comes back with the viewer’s next gift', () => {
  const tank = createTank(4);
  for (const [key, tier] of [
    ['a', 3],
    ['b', 0],
    ['c', 0],
    ['d', 7],
  ] as const)
    tank.give(key, tier);
  tank.give('visitor', 0, true);
  tank.pass(3);
  // The tank is full with four, as the visitor doesn't count. `b` and `c` share the lowest tier,
  // and `b` is older, so it leaves.
  expect(tank.give('e', 1)).toBe('joined');
  expect(tank.keys().toSorted()).toEqual(['a', 'c', 'd', 'e', 'visitor']);
  tank.pass(5.1);
  expect(tank.creatures()).toHaveLength(5);
  expect(tank.give('b', 5)).toBe('joined');
  expect(tank.creatures().find(({ key }) => key === 'b')?.species.id).toBe('turtle');
  expect(tank.keys()).not.toContain('c');
});

test('in a rush of gifts, leaving creatures don’t fill the tank', () => {
  const tank = createTank(10);
  for (let i = 0; i < 300; i++) {
    tank.give(`viewer${i}`);
    tank.pass(0.02);
  }
  // Ten may stay, and ten more may be on their way out.
  expect(tank.creatures().length).toBeLessThanOrEqual(20);
  expect(tank.keys()).toHaveLength(10);
});

test('a gift lets a creature grow or wiggle, even while it is falling in', () => {
  const tank = createTank();
  expect([0, 0, 1, 1, 7].map((tier) => tank.give('mia', tier))).toEqual([
    'joined',
    'wiggled',
    'grown',
    'wiggled',
    'grown',
  ]);
  expect(tank.creatures()[0]?.y).toBeLessThan(SURFACE_Y);
  tank.pass(2);
  // It grew before it landed, so the only splash has the width of tier 7.
  expect(tank.splashes).toEqual([200]);
});

test('the creature of a test gift leaves twelve seconds after the last test gift', () => {
  const tank = createTank();
  tank.give('visitor', 0, true);
  tank.pass(8);
  tank.give('visitor', 0, true);
  tank.pass(11);
  expect(tank.isEmpty()).toBe(false);
  // The second gift moved the end to 8 + 12 = 20 s. At 20.1 s the creature is leaving, which
  // `isEmpty` already counts as gone.
  tank.pass(1.1);
  expect(tank.isEmpty()).toBe(true);
  tank.pass(5);
  expect(tank.creatures()).toEqual([]);
});
