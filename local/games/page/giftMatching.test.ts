/*
 * Checks how gift events become counts and actions. The counter is tested with a sequence of
 * events, because its result depends on those before. The other tests pass the output of
 * `applyBindings` to `findActionForGift`, as the game does.
 */
import { expect, test } from 'vitest';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import type { GameAction } from './gameConfig.ts';
import { findActionForGift, applyBindings, createAddedGiftCounter } from './giftMatching.ts';

/**
 * By default an open streak of gift 5655, which is also the default gift of 'up'.
 */
const createGift = (fields: Partial<GiftEvent>) =>
  ({
    giftId: 5655,
    giftType: 1,
    count: 1,
    repeatEnd: false,
    groupId: 'g',
    sender: 'mia',
    ...fields,
  }) as GiftEvent;

const ACTIONS: GameAction[] = [
  { id: 'up', label: 'Up', effect: 'up', gift: 5655 },
  { id: 'cheer', label: 'Cheer', effect: 'heal', trigger: { type: 'likes', threshold: 20 } },
];

test('each event of a streak adds only its new gifts, and the closing event none', () => {
  const countAddedGifts = createAddedGiftCounter();
  // The fourth event closes the streak and repeats the count 5, so it adds 5 − 5 = 0.
  const streak = [1, 2, 5, 5].map((count, index) =>
    countAddedGifts(createGift({ count, repeatEnd: index === 3 })),
  );
  expect(streak).toEqual([1, 1, 3, 0]);
  // Another group is a new streak and starts from 0.
  expect(countAddedGifts(createGift({ groupId: 'h', count: 2 }))).toBe(2);
  // Gifts of type 0 are not compared with earlier events, so two equal ones count 1 each.
  expect(countAddedGifts(createGift({ giftType: 0, count: 1 }))).toBe(1);
  expect(countAddedGifts(createGift({ giftType: 0, count: 1 }))).toBe(1);
});

test("the streamer's bindings replace the game's default gifts", () => {
  const actions = applyBindings(
    ACTIONS,
    { up: 8913, cheer: 999_999_999 },
    {
      customs: [
        { id: 'mine', label: 'Mine', anim: 'x', effect: 'damage', amount: 3, giftId: 5655, dynamic: false },
      ],
      overrides: { up: { amount: 7 } },
    },
  );
  expect(findActionForGift(actions, createGift({ giftId: 8913 }))).toMatchObject({ id: 'up', amount: 7 });
  // 'up' has moved to 8913, which leaves 5655 to the custom action.
  expect(findActionForGift(actions, createGift({}))?.id).toBe('mine');
  expect(findActionForGift(actions, createGift({ giftId: 1, giftFamily: [1, 8913] }))?.id).toBe('up');
  expect(findActionForGift(actions, createGift({ giftId: 1 }))).toBeUndefined();
});

test('if the streamer chooses a gift that already fires another action, the chosen action runs', () => {
  const allActions = [
    ...ACTIONS,
    { id: 'down', label: 'Down', effect: 'damage', gift: 8913 },
  ] as GameAction[];
  // 'up' keeps 5655 as its default and stands first in the list, yet the bound 'down' must win.
  const actions = applyBindings(allActions, { down: 5655 }, { customs: [], overrides: {} });
  expect(findActionForGift(actions, createGift({}))?.id).toBe('down');
});
