import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble_a: { giftId: 8913, effect: 'heal', amount: 10, dynamicOptional: true, animationId: 'bubble' },
    bubble_b: { giftId: 5487, effect: 'heal', amount: 10, dynamicOptional: true, animationId: 'bubble' },
    knock1_a: { giftId: 5655, effect: 'damage', amount: 1, animationId: 'fist' },
    knock1_b: { giftId: 5269, effect: 'damage', amount: 1, animationId: 'fist' },
    knock10_a: { giftId: 5879, effect: 'damage', amount: 3, animationId: 'fan' },
    knock10_b: { giftId: 5658, effect: 'damage', amount: 3, animationId: 'fan' },
    knock50_a: { giftId: 5659, effect: 'damage', amount: 6, animationId: 'jet' },
    knock50_b: { giftId: 5585, effect: 'damage', amount: 6, animationId: 'jet' },
    train_a: { giftId: 6267, effect: 'damage', amount: 10, animationId: 'train' },
    train_b: { giftId: 6007, effect: 'damage', amount: 10, animationId: 'train' },
    wipe_a: { giftId: 11046, effect: 'reset', animationId: 'blackhole' },
    wipe_b: { giftId: 5587, effect: 'reset', animationId: 'blackhole' },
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
