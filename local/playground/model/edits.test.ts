/*
 * Runs the edit functions and the undo history on small games built in memory, then compares what
 * they return. Object and rule tests start from one shared fixture, while settings and history
 * tests start from an empty game. Since an edit returns a new game, a test has to pass that result
 * on to see several edits add up. Refused edits are checked by a part of their error message.
 */
import { expect, test } from 'vitest';
import {
  addObjects,
  changeSettings,
  deleteObjects,
  findBrokenReferences,
  changeRules,
  updateObjects,
} from './edits.ts';
import { createEmptyGame, type GameFile } from './gameFile.ts';
import { createEditHistory } from './history.ts';

/**
 * A function rather than a constant, so each test gets a game of its own. The coins have no id on
 * purpose, and only the first one has a tag and a look.
 */
const built = () =>
  addObjects(createEmptyGame(), [
    {
      shape: 'platform',
      position: [0, 0, 0],
      id: 'step',
      behaviors: { repeat: { count: 12, offset: [0, 1, 2.6] }, hidden: true },
    },
    { shape: 'coin', position: [0, 1, 0], tags: ['loot'], look: { glow: 1, shine: 'metal' } },
    { shape: 'coin', position: [0, 2, 0] },
  ]);

test('a new object gets the defaults of its shape, and an id', () => {
  const { game, ids } = built();
  expect(ids).toEqual(['step', 'coin-1', 'coin-2']);
  expect(game.objects[1]).toMatchObject({
    size: [0.9, 0.9, 0.2],
    color: '#ffd23f',
    name: 'Coin',
    rotation: 0,
  });
  expect(() => addObjects(game, [{ shape: 'block', position: [0, 0, 0], id: 'step' }])).toThrow(
    '"step" is taken',
  );
  expect(() => addObjects(game, [{ shape: 'model', model: 'a.b', position: [0, 0, 0] }])).toThrow(
    'no model "a.b"',
  );
});

test('updating an object merges its look and behaviors, replaces its tags, and removes what is null', () => {
  const { game } = built();
  // Covers the three ways to change a part: null for one behavior removes just that behavior, a
  // partial look keeps the other fields, and null for the whole look empties it.
  const next = updateObjects(game, [
    { id: 'step', behaviors: { hidden: null, bouncy: { strength: 9 } } },
    { id: 'coin-1', look: { glow: 0.5 }, tags: ['gold'] },
    { id: 'coin-2', look: null, position: [1, 1, 1] },
  ]);
  expect(next.objects.map(({ behaviors }) => Object.keys(behaviors))).toEqual([['repeat', 'bouncy'], [], []]);
  expect(next.objects[1]).toMatchObject({ look: { glow: 0.5, shine: 'metal' }, tags: ['gold'] });
  expect(() => updateObjects(game, [{ id: 'coin-1', name: 'x' }, { id: 'nobody' }])).toThrow(
    'no object "nobody"',
  );
});

test('one call can add, change and remove rules, and a game has at most 40', () => {
  const touch = { when: { type: 'touch', target: '#loot' }, do: { type: 'score', amount: 1 } } as const;
  // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
  const more = { then: [{ type: 'win' }], pick: 'one' } as const;
  // The second rule has no id and gets "rule-1", because ids are numbered by the kind "rule" and
  // not by the trigger.
  const first = changeRules(built().game, { add: [{ ...touch, ...more, id: 'loot' } as never, touch] });
  expect(first.ids).toEqual(['loot', 'rule-1']);
  const { game } = changeRules(first.game, {
    // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
    update: [{ id: 'loot', do: { type: 'win' }, then: [], pick: null }],
    remove: ['rule-1'],
  });
  // An empty `then` and a null `pick` must vanish as keys, not stay behind as empty values.
  expect(game.rules).toEqual([{ id: 'loot', when: touch.when, do: { type: 'win' } }]);
  // One rule is left at this point, so 40 more make 41.
  expect(() => changeRules(game, { add: Array.from({ length: 40 }, () => touch) })).toThrow(
    'at most 40 rules',
  );
  // "coin-1" was the last object with the tag "loot". Deleting it succeeds, and the rule stays
  // with a reference that leads nowhere.
  expect(findBrokenReferences(deleteObjects(game, ['coin-1']))).toEqual([
    `The rule "loot" points at "#loot", which isn't in the game.`,
  ]);
});

test('settings are merged section by section, and meters by id', () => {
  const once = changeSettings(createEmptyGame(), {
    player: { jump: 12 },
    meters: [{ id: 'hp', max: 50 }, { id: 'keys' }],
  });
  const twice = changeSettings(once, {
    player: { speed: 9 },
    meters: [
      { id: 'hp', name: 'Boss' },
      { id: 'keys', remove: true },
    ],
  });
  expect(twice.player).toMatchObject({ jump: 12, speed: 9, view: 'third' });
  // "hp" keeps its maximum of 50 from the first call, takes its name from the second, and has
  // defaults for the rest.
  expect(twice.meters).toEqual([{ id: 'hp', name: 'Boss', max: 50, start: 0, color: '#5dfc93', bar: true }]);
  // "hp" still exists, so four new meters make five.
  expect(() => changeSettings(twice, { meters: ['a', 'b', 'c', 'd'].map((id) => ({ id })) })).toThrow(
    'at most 4 meters',
  );
});

test('steps can be undone and redone, and after a new edit, undone steps are gone', () => {
  const blank = createEmptyGame();
  const titled = (title: string): GameFile => ({ ...blank, title });
  const history = createEditHistory(blank);
  for (const title of ['a', 'b', 'c']) history.edit(`AI: ${title}`, titled(title));
  // The array is evaluated from left to right, so each title is read right after the step before
  // it. `undo(20)` returns 1 because only one step is left.
  expect([history.undo(2), history.game.title, history.undo(20), history.game]).toEqual([2, 'a', 1, blank]);
  expect([history.redo(2), history.game.title, history.label]).toEqual([2, 'b', 'AI: b']);
  history.edit('d', titled('d'));
  expect([history.canRedo, history.undo(), history.game.title]).toEqual([false, 1, 'b']);
});
