/*
 * Plays small games from start to finish without a page or a clock. `startGame` builds a game with
 * the editing functions, starts a run with a fixed `random`, and gathers the run's events in a
 * list. The tests steer the hero with `walk`, fire rules by id as a viewer would, and then read
 * the score, the lives and the hero's position from the run. Since time passes only through
 * `advance`, the results are the same each time.
 */
import { expect, test } from 'vitest';
import type { PlaygroundObject } from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import { addObjects, changeSettings, changeRules } from '../model/edits.ts';
import { createEmptyGame } from '../model/gameFile.ts';
import { createGameRun, type GameEvent } from './gameRun.ts';

const WALK_AHEAD = { x: 0, z: 1, jump: false };
const STAND_STILL = { ...WALK_AHEAD, z: 0 };

function startGame(
  objects: PlaygroundObject[],
  rules: PlaygroundRule[] = [],
  settings: Parameters<typeof changeSettings>[1] = {},
) {
  const { game } = changeRules(addObjects(createEmptyGame(), objects).game, { add: rules });
  const events: GameEvent[] = [];
  const gameRun = createGameRun(
    changeSettings(game, settings),
    (event) => events.push(event),
    () => 0.5,
  );
  // Steps of 1/60 second, as at 60 frames a second. The hero keeps its speed and position between
  // two calls, so a test can split a walk and check the state halfway.
  const walk = (seconds: number, steering = WALK_AHEAD) => {
    for (let step = 0; step < seconds * 60; step++) gameRun.advance(1 / 60, steering);
  };
  return { gameRun, walk, events };
}

// Each copy is 0.4 higher than the one before, just under the 0.45 that the hero can step up
// without a jump. The goal of 12 is reached on the last of the 12 copies.
test('the hero can climb a staircase made of one repeated object, and each step adds to the score', () => {
  const { gameRun, walk, events } = startGame(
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
  expect(gameRun.hero.position[1]).toBeGreaterThan(1);
  expect(gameRun.score).toBeGreaterThan(2);
  walk(4);
  expect([gameRun.wins, events.some(({ type }) => type === 'won')]).toEqual([1, true]);
});

test('a coin is collected once, a wall stops the hero, and the hero can jump onto a block', () => {
  const coin = {
    shape: 'coin',
    position: [0, 0.3, 2],
    tags: ['loot'],
    behaviors: { collectible: { points: 10 } },
  } as const;
  const { gameRun, walk } = startGame(
    [coin as unknown as PlaygroundObject, { shape: 'wall', position: [0, 0, 5] }],
    [{ when: { type: 'touch', target: '#loot' }, do: { type: 'score', amount: 1 } }],
  );
  walk(2);
  // The coin itself gives 10 points and the touch rule adds 1. More steps near the coin change
  // nothing, because a collected instance is no longer visible.
  expect(gameRun.score).toBe(11);
  expect(gameRun.hero.position[2]).toBeLessThan(4.5);

  const jump = startGame([{ shape: 'block', position: [0, 0, 3], size: [3, 1.2, 3] }]);
  // The hero starts slightly above the ground and has no jump left until it has landed, so it
  // needs a few steps before the jump.
  jump.walk(0.1);
  jump.gameRun.advance(1 / 60, { ...WALK_AHEAD, jump: true });
  jump.walk(0.45);
  jump.walk(0.5, STAND_STILL);
  expect(jump.gameRun.hero).toMatchObject({ isOnGround: true });
  expect(jump.gameRun.hero.position[1]).toBeCloseTo(1.2);
});

test('after a gift has reset the score, a rescue restores it once', () => {
  const { gameRun, walk } = startGame(
    [],
    [
      { id: 'up', when: { type: 'likes', count: 10 }, do: { type: 'score', amount: 7 } },
      { id: 'wipe', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
      { id: 'save', when: { type: 'follow' }, do: { type: 'rescue', seconds: 30 } },
      { id: 'coin', when: { type: 'start' }, do: { type: 'score', amount: 1 } },
    ],
  );
  walk(0.1, STAND_STILL);
  gameRun.fireRule('up');
  // Has no effect: a `start` rule is not one that viewers can fire. The 8 points are 1 from the
  // start of the round and 7 from `up`.
  gameRun.fireRule('coin');
  expect(gameRun.score).toBe(8);
  gameRun.fireRule('wipe', 'kim');
  // The reset stores 8 and starts a round, whose `start` rule gives 1 point again. The rescue then
  // adds the 8, which makes 9, and forgets it, so the second rescue adds nothing.
  expect(gameRun.score).toBe(1);
  gameRun.fireRule('save');
  expect(gameRun.score).toBe(9);
  gameRun.fireRule('save');
  expect(gameRun.score).toBe(9);
});

test('an empty meter fires a rule, a door opens for a while, and a condition can block a rule', () => {
  const { gameRun, walk, events } = startGame(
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
  // Tells whether the door lets the hero pass, by walking for three steps. This works only once
  // the hero stands against the door, hence the longer walk first.
  const isOpen = () => {
    const before = gameRun.hero.position[2];
    walk(0.05);
    return gameRun.hero.position[2] > before + 0.1;
  };
  walk(3);
  // The meter is still at 100, so the condition "under 50" blocks the rule. After one hit it is at
  // 40, and the door opens.
  gameRun.fireRule('open');
  expect(isOpen()).toBe(false);
  gameRun.fireRule('hit');
  gameRun.fireRule('open');
  expect(isOpen()).toBe(true);
  // 40 - 60 is limited to 0. The meter becomes empty here for the first time, so the message comes
  // once.
  gameRun.fireRule('hit');
  expect(events).toEqual([{ type: 'message', text: 'Boss down' }]);
});

test('after a fall, the hero returns to the last checkpoint, until no life is left', () => {
  const { gameRun, walk, events } = startGame(
    [
      { shape: 'platform', position: [0, -0.5, 0] },
      { shape: 'pad', position: [0, -0.5, 3.5], size: [3, 0.5, 3], behaviors: { checkpoint: true } },
    ],
    [],
    { world: { ground: false, killY: -5 }, player: { lives: 2 } },
  );
  // Long enough to cross the pad, fall off its far end and come back to it.
  walk(1.5);
  expect(gameRun.lives).toBe(1);
  expect(gameRun.hero.position[2]).toBeGreaterThan(3);
  walk(2);
  // Losing the last life also counts as being hurt, so `hurt` comes before `lost`.
  expect(events.map(({ type }) => type)).toEqual(['hurt', 'hurt', 'lost']);
});
