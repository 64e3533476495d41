import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble_a: { gift: 8913, effect: 'heal', amount: 10, dynamicOptional: true, anim: 'bubble' },
    bubble_b: { gift: 5487, effect: 'heal', amount: 10, dynamicOptional: true, anim: 'bubble' },
    knock1_a: { gift: 5655, effect: 'damage', amount: 1, anim: 'fist' },
    knock1_b: { gift: 5269, effect: 'damage', amount: 1, anim: 'fist' },
    knock10_a: { gift: 5879, effect: 'damage', amount: 3, anim: 'fan' },
    knock10_b: { gift: 5658, effect: 'damage', amount: 3, anim: 'fan' },
    knock50_a: { gift: 5659, effect: 'damage', amount: 6, anim: 'jet' },
    knock50_b: { gift: 5585, effect: 'damage', amount: 6, anim: 'jet' },
    train_a: { gift: 6267, effect: 'damage', amount: 10, anim: 'train' },
    train_b: { gift: 6007, effect: 'damage', amount: 10, anim: 'train' },
    wipe_a: { gift: 11046, effect: 'reset', anim: 'blackhole' },
    wipe_b: { gift: 5587, effect: 'reset', anim: 'blackhole' },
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
