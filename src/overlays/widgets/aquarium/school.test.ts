/*
 * Checks the school through its public methods, with seeded chance and a flat surface, so each run
 * goes the same way. Time passes in steps of 1/60 s, and the cases follow animals from their fall
 * through growth and swimming to their exit.
 */
import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { school } from './school.ts';
import { SPECIES, tierOf } from './species.ts';
import { SURFACE, swimArea } from './tank.ts';

const tankOf = (max = 24) => {
  const splashes: number[] = [];
  const tank = school({
    max,
    hasNames: true,
    surfaceAt: () => SURFACE,
    splash: (_, width) => splashes.push(width),
    chance: seedFrom('tank'),
  });
  const give = (key: string, tier = 0, isTest = false) =>
    tank.take({ key, name: `@${key}`, tier, test: isTest }).has;
  const pass = (seconds: number) => {
    // Rounds up to whole steps: 0.02 s is 1.2 steps, so two are taken.
    for (let i = 0; i < seconds * 60; i++) tank.swim(1 / 60);
  };
  // Leaves out those on their way out, which `all` still contains.
  const keys = () => tank.all().flatMap(({ key, state }) => (state === 'leave' ? [] : key));
  return { ...tank, splashes, give, pass, keys };
};

test.each([
  [0, 'clown'],
  [9, 'clown'],
  [10, 'tang'],
  [998, 'turtle'],
  [30_000, 'whale'],
])('%i coins make a %s', (coins, id) => expect(SPECIES[tierOf(coins)]?.id).toBe(id));

test('everybody falls in with one splash, stays in their water and faces where they swim', () => {
  // The limit equals the number of viewers, so nobody has to make room.
  const tank = tankOf(60);
  for (let i = 0; i < 60; i++) tank.give(`viewer${i}`, i % 8);
  tank.pass(4);
  expect(tank.splashes).toHaveLength(60);
  for (let second = 0; second < 60; second++) {
    tank.pass(1);
    for (const { species, x, y, vx, dir, flipP, state } of tank.all()) {
      const { left, right, top, bottom } = swimArea(species, true);
      expect(state).toBe('swim');
      expect(x >= left && x <= right && y >= top && y <= bottom).toBe(true);
      if (species.octo) expect(dir).toBe(1);
      else if (flipP === 1) expect(vx * dir).toBeGreaterThan(-30);
    }
  }
  const widths = tank.all().map(({ species }) => species.w);
  expect(widths).toEqual([...widths].sort((a, b) => b - a));
});

test('the smallest and oldest makes room, and comes back as large as it was', () => {
  const tank = tankOf(4);
  for (const [key, tier] of [
    ['a', 3],
    ['b', 0],
    ['c', 0],
    ['d', 7],
  ] as const)
    tank.give(key, tier);
  // A test visitor takes no place, so five animals fit in a tank for four.
  tank.give('visitor', 0, true);
  tank.pass(3);
  // Both b and c have the lowest tier, and b came first, so b leaves.
  expect(tank.give('e', 1)).toBe('joined');
  expect(tank.keys().toSorted()).toEqual(['a', 'c', 'd', 'e', 'visitor']);
  // Just longer than the five seconds in which a leaving animal fades.
  tank.pass(5.1);
  expect(tank.all()).toHaveLength(5);
  expect(tank.give('b', 5)).toBe('joined');
  expect(tank.all().find(({ key }) => key === 'b')?.species.id).toBe('turtle');
  expect(tank.keys()).not.toContain('c');
});

test('a rush of newcomers leaves no crowd behind', () => {
  const tank = tankOf(10);
  for (let i = 0; i < 300; i++) {
    tank.give(`viewer${i}`);
    tank.pass(0.02);
  }
  // At most ten stay and ten are on their way out.
  expect(tank.all().length).toBeLessThanOrEqual(20);
  expect(tank.keys()).toHaveLength(10);
});

test('gifts let an animal grow or wiggle, also one that still falls', () => {
  const tank = tankOf();
  // No time passes between these gifts, so all of them reach an animal in the air. The second gift
  // of tier 1 doesn't raise the tier and gives a wiggle.
  expect([0, 0, 1, 1, 7].map((tier) => tank.give('mia', tier))).toEqual([
    'joined',
    'wiggled',
    'grown',
    'wiggled',
    'grown',
  ]);
  expect(tank.all()[0]?.y).toBeLessThan(SURFACE);
  tank.pass(2);
  expect(tank.splashes).toEqual([200]);
});

test('a test visitor leaves twelve seconds after the last test gift', () => {
  const tank = tankOf();
  tank.give('visitor', 0, true);
  tank.pass(8);
  tank.give('visitor', 0, true);
  tank.pass(11);
  expect(tank.isEmpty()).toBe(false);
  // The second gift at 8 s moved the exit to 20 s, and the clock is now just past that. The tank
  // counts as empty at once, though the animal is still fading.
  tank.pass(1.1);
  expect(tank.isEmpty()).toBe(true);
  tank.pass(5);
  expect(tank.all()).toEqual([]);
});
