/*
 * Plays small games in simulated time and checks what comes of them. Each test builds its game
 * with startGame, which collects what the round tells in an array and fixes chance at 0.5, so that
 * a run can be repeated exactly. The tests then alternate between walking, which moves the clock
 * in steps of 1/60 second, and firing rules by id, which takes no time. Expectations build on the
 * state that earlier calls left, so their order matters.
 */
import { expect, test } from 'vitest';
import type { PlaygroundObject } from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import { addObjects, changeSettings, setRules } from '../model/edits.ts';
import { createEmptyGame } from '../model/gameFile.ts';
import { createRound, type RoundEvent } from './round.ts';

const WALK_AHEAD = { x: 0, z: 1, jump: false };
const STAND_STILL = { ...WALK_AHEAD, z: 0 };

function startGame(
  objects: PlaygroundObject[],
  rules: PlaygroundRule[] = [],
  settings: Parameters<typeof changeSettings>[1] = {},
) {
  const { game } = setRules(addObjects(createEmptyGame(), objects).game, { add: rules });
  const roundEvents: RoundEvent[] = [];
  const round = createRound(
    changeSettings(game, settings),
    (each) => roundEvents.push(each),
    () => 0.5,
  );
  // Walking 0.05 seconds makes 3 steps. The steering stays the same throughout, so a jump, which
  // is pressed for one step, has to go through round.step directly.
  const walk = (seconds: number, steering = WALK_AHEAD) => {
    for (let step = 0; step < seconds * 60; step++) round.step(1 / 60, steering);
  };
  return { round, go: walk, news: roundEvents };
}

// Each step rises 0.4, just under the 0.45 that the hero climbs without a jump, and the offset of
// 2.6 equals the depth, so there are no gaps.
test('the hero walks up a staircase of one object, step by step, and each step counts', () => {
  const {
    round,
    go: walk,
    news: roundEvents,
  } = startGame(
    [
      {
        shape: 'platform',
        id: 'stairs',
        position: [0, 0, 4],
        size: [4, 0.4, 2.6],
        behaviors: { repeat: { count: 12, offset: [0, 0.4, 2.6] } },
      },
    ],
    [],
    { score: { mode: 'path', path: 'stairs', goal: 12 } },
  );
  walk(2);
  expect(round.hero.position[1]).toBeGreaterThan(1);
  expect(round.score).toBeGreaterThan(2);
  // Touching the twelfth step reaches the goal and starts the score again from 0, so wins are
  // checked next instead of the score.
  walk(4);
  expect([round.wins, roundEvents.some(({ type: is }) => is === 'won')]).toEqual([1, true]);
});

test('a coin is collected once, a wall stops, a jump lands on a block', () => {
  const coin = {
    shape: 'coin',
    position: [0, 0.3, 2],
    tags: ['loot'],
    behaviors: { collectible: { points: 10 } },
  } as const;
  const { round, go: walk } = startGame(
    [coin as unknown as PlaygroundObject, { shape: 'wall', position: [0, 0, 5] }],
    [{ when: { type: 'touch', target: '#loot' }, do: { type: 'score', amount: 1 } }],
  );
  walk(2);
  // 10 points from the coin itself and 1 from the touch rule.
  expect(round.score).toBe(11);
  expect(round.hero.position[2]).toBeLessThan(4.5);

  const jump = startGame([{ shape: 'block', position: [0, 0, 3], size: [3, 1.2, 3] }]);
  // The hero starts slightly above the ground with no jump to spend. These 6 steps let it land
  // first.
  jump.go(0.1);
  jump.round.step(1 / 60, { ...WALK_AHEAD, jump: true });
  jump.go(0.45);
  jump.go(0.5, STAND_STILL);
  expect(jump.round.hero).toMatchObject({ isOnGround: true });
  expect(jump.round.hero.position[1]).toBeCloseTo(1.2);
});

test('viewers reset the score, and another gift brings it back in time', () => {
  const { round, go: walk } = startGame(
    [],
    [
      { id: 'up', when: { type: 'likes', count: 10 }, do: { type: 'score', amount: 7 } },
      { id: 'wipe', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
      { id: 'save', when: { type: 'follow' }, do: { type: 'rescue', seconds: 30 } },
      { id: 'coin', when: { type: 'start' }, do: { type: 'score', amount: 1 } },
    ],
  );
  walk(0.1, STAND_STILL);
  round.fire('up');
  // The beginning of the round has already run this rule. If fire ran it too, the score would be
  // 9.
  round.fire('coin');
  expect(round.score).toBe(8);
  round.fire('wipe', 'kim');
  expect(round.score).toBe(1);
  round.fire('save');
  expect(round.score).toBe(9);
  // The first rescue added the 8 wiped points to the 1 and used them up.
  round.fire('save');
  expect(round.score).toBe(9);
});

test('meters run out and fill up, doors open for a while, and a condition holds a rule back', () => {
  const {
    round,
    go: walk,
    news: roundEvents,
  } = startGame(
    [{ shape: 'wall', id: 'door', position: [0, 0, 9], tags: ['doors'] }],
    [
      { id: 'hit', when: { type: 'gift', giftId: 1 }, do: { type: 'meter', meter: 'hp', amount: -60 } },
      { when: { type: 'meter', meter: 'hp' }, do: { type: 'message', text: 'Boss down' } },
      {
        id: 'open',
        when: { type: 'follow' },
        do: { type: 'hide', target: '#doors', seconds: 2 },
        if: { what: 'meter', meter: 'hp', is: 'under', value: 50 },
      },
    ],
    { meters: [{ id: 'hp', max: 100, start: 100 }] },
  );
  // Looks by walking: 3 steps move the hero only if the door lets it through, so each call can
  // change its position.
  const isOpen = () => {
    const before = round.hero.position[2];
    walk(0.05);
    return round.hero.position[2] > before + 0.1;
  };
  walk(3);
  round.fire('open');
  expect(isOpen()).toBe(false);
  // 100 − 60 leaves 40, which is under 50, so the same rule now opens the door.
  round.fire('hit');
  round.fire('open');
  expect(isOpen()).toBe(true);
  round.fire('hit');
  expect(roundEvents).toEqual([{ is: 'message', text: 'Boss down' }]);
});

test('who falls too deep begins again at the last checkpoint, until no life is left', () => {
  const {
    round,
    go: walk,
    news: roundEvents,
  } = startGame(
    [
      { shape: 'platform', position: [0, -0.5, 0] },
      { shape: 'pad', position: [0, -0.5, 3.5], size: [3, 0.5, 3], behaviors: { checkpoint: true } },
    ],
    [],
    { world: { ground: false, killY: -5 }, player: { lives: 2 } },
  );
  walk(1.5);
  expect(round.lives).toBe(1);
  // A return puts the hero at the center of the pad, at 3.5 along Z.
  expect(round.hero.position[2]).toBeGreaterThan(3);
  walk(2);
  expect(roundEvents.map(({ type: is }) => is)).toEqual(['hurt', 'hurt', 'lost']);
});
