import { expect, test } from 'vitest';
import { BINDING_OFF } from '../bindingValues.ts';
import { isBindingOff, resolveBinding, toBindingValue } from './actionTrigger.ts';
import { triggerTypeOf } from './triggerTypes.ts';

test.each([
  // The saved binding, the default gift, the default trigger, and the result.
  [null, 5655, null, { type: 'gift', giftId: 5655, threshold: 1 }],
  [undefined, 0, { type: 'likes', threshold: 20 }, { type: 'likes', giftId: 0, threshold: 20 }],
  [undefined, 0, { type: 'follow' }, { type: 'follow', giftId: 0, threshold: 1 }],
  [undefined, null, null, { type: 'gift', giftId: null, threshold: 1 }],
  [6646, 0, { type: 'follow' }, { type: 'gift', giftId: 6646, threshold: 1 }],
  ['12abc', 5655, null, { type: 'gift', giftId: 12, threshold: 1 }],
  [12.7, 5655, null, { type: 'gift', giftId: 12, threshold: 1 }],
  [-5, 5655, null, { type: 'gift', giftId: 5655, threshold: 1 }],
  ['', 5655, null, { type: 'gift', giftId: 5655, threshold: 1 }],
  [{ type: 'likes', threshold: '25' }, 5655, null, { type: 'likes', giftId: 5655, threshold: 25 }],
  [{ type: 'likes', threshold: '25x' }, 5655, null, { type: 'likes', giftId: 5655, threshold: 1 }],
  [{ type: 'likes', threshold: 2.5 }, 5655, null, { type: 'likes', giftId: 5655, threshold: 3 }],
  [{ type: 'likes', threshold: -3 }, 5655, null, { type: 'likes', giftId: 5655, threshold: 1 }],
  [{ type: 'follow', threshold: 9 }, 5655, null, { type: 'follow', giftId: 5655, threshold: 1 }],
  [{ type: 'gift', giftId: 6646 }, 5655, null, { type: 'gift', giftId: 6646, threshold: 1 }],
  [{ type: 'anygift', minCoins: 10 }, 5655, null, { type: 'gift', giftId: 5655, threshold: 1 }],
] as const)('the saved binding %j becomes the right trigger', (stored, gift, trigger, expected) => {
  expect(resolveBinding(stored, gift, trigger)).toEqual(expected);
});

test('triggers are saved in their shortest form', () => {
  const save = (type: Parameters<typeof toBindingValue>[0]['type'], giftId: number | null, threshold = 1) =>
    toBindingValue({ type, giftId, threshold });
  expect(save('gift', null)).toBeNull();
  expect(save('gift', 5655)).toBe(5655);
  expect(save('likesUser', 5655, 0)).toEqual({ type: 'likesUser', threshold: 1 });
  expect(save('followGoal', 5655, 7.4)).toEqual({ type: 'followGoal', threshold: 7 });
  expect(save('follow', 5655, 3)).toEqual({ type: 'follow' });
});

test('an action is only off if its binding is the number BINDING_OFF', () => {
  expect(isBindingOff(BINDING_OFF)).toBe(true);
  expect(isBindingOff(String(BINDING_OFF))).toBe(false);
  expect(triggerTypeOf('anygift').type).toBe('gift');
});
