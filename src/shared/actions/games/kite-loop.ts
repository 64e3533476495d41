/*
 * Binds six gifts to one heal, four damage actions and a reset.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * bubble and train match their animation keys directly; the others need an animationId. Amounts
 * are independent of key names: knock10 deals 3.
 */
export const actions: GameActions = {
  builtIn: {
    bubble: { defaultGiftId: 5655, effect: 'heal', amount: 10, dynamicOptional: true },
    knock1: { defaultGiftId: 5269, effect: 'damage', amount: 1, animationId: 'fist' },
    knock10: { defaultGiftId: 5853, effect: 'damage', amount: 3, animationId: 'fan' },
    knock50: { defaultGiftId: 5585, effect: 'damage', amount: 6, animationId: 'jet' },
    train: { defaultGiftId: 5978, effect: 'damage', amount: 10, isNew: true },
    wipe: { defaultGiftId: 11046, effect: 'reset', animationId: 'blackhole' },
  },
  customAnimations: {
    bubble: {},
    fist: {},
    fan: {},
    jet: {},
    train: {},
    blackhole: {},
  },
  extraStickers: ['coin'],
};
