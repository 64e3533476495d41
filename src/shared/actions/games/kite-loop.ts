import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble: { giftId: 5655, effect: 'heal', amount: 10, dynamicOptional: true },
    knock1: { giftId: 5269, effect: 'damage', amount: 1, animationId: 'fist' },
    knock10: { giftId: 5853, effect: 'damage', amount: 3, animationId: 'fan' },
    knock50: { giftId: 5585, effect: 'damage', amount: 6, animationId: 'jet' },
    train: { giftId: 5978, effect: 'damage', amount: 10, isNew: true },
    wipe: { giftId: 11046, effect: 'reset', animationId: 'blackhole' },
  },
  customAnimations: {
    bubble: {},
    fist: {},
    fan: {},
    jet: {},
    train: {},
    blackhole: {},
  },
};
