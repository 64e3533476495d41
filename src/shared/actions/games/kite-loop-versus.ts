/*
 * Binds twelve gifts to six actions, each present twice with an _a and a _b key, and gives both
 * halves of a pair one shared animation.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * A pair differs only in its gift id, so change effect and amount on both to keep the sides equal.
 * The number in a key is not the amount: knock50_a and knock50_b deal 6. stickerFolder names
 * 'kite-loop' rather than a folder for this variant.
 */
export const actions: GameActions = {
  builtIn: {
    bubble_a: {
      defaultGiftId: 8913,
      effect: 'heal',
      amount: 10,
      dynamicOptional: true,
      animationId: 'bubble',
    },
    bubble_b: {
      defaultGiftId: 5487,
      effect: 'heal',
      amount: 10,
      dynamicOptional: true,
      animationId: 'bubble',
    },
    knock1_a: { defaultGiftId: 5655, effect: 'damage', amount: 1, animationId: 'fist' },
    knock1_b: { defaultGiftId: 5269, effect: 'damage', amount: 1, animationId: 'fist' },
    knock10_a: { defaultGiftId: 5879, effect: 'damage', amount: 3, animationId: 'fan' },
    knock10_b: { defaultGiftId: 5658, effect: 'damage', amount: 3, animationId: 'fan' },
    knock50_a: { defaultGiftId: 5659, effect: 'damage', amount: 6, animationId: 'jet' },
    knock50_b: { defaultGiftId: 5585, effect: 'damage', amount: 6, animationId: 'jet' },
    train_a: { defaultGiftId: 6267, effect: 'damage', amount: 10, animationId: 'train' },
    train_b: { defaultGiftId: 6007, effect: 'damage', amount: 10, animationId: 'train' },
    wipe_a: { defaultGiftId: 11046, effect: 'reset', animationId: 'blackhole' },
    wipe_b: { defaultGiftId: 5587, effect: 'reset', animationId: 'blackhole' },
  },
  customAnimations: {
    bubble: {},
    fist: {},
    fan: {},
    jet: {},
    train: {},
    blackhole: {},
  },
  stickerFolder: 'kite-loop',
};
