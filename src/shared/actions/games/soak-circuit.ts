/*
 * Declares heals and damage of 1 and 10, a reset, win changes and actions without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The key doesn't tell the trigger: heckle goes with 100 likes here and cheer with a follow. The
 * amount of up10 or down10 stands in both builtIn and customAnimations.
 */
export const actions: GameActions = {
  builtIn: {
    punch: { giftId: 5655 },
    freeze: { giftId: 5487 },
    turbo: { giftId: 5658 },
    down1: { giftId: 5853, effect: 'damage', amount: 1 },
    up1: { giftId: 8913, effect: 'heal', amount: 1 },
    punchtoggle: { giftId: 5879 },
    save: { giftId: 6968 },
    up10: { giftId: 7168, effect: 'heal', amount: 10 },
    down10: { giftId: 7122, effect: 'damage', amount: 10 },
    bigpunch: { giftId: 5585 },
    reset: { giftId: 11046, effect: 'reset' },
    winminus: { giftId: 6090, effect: 'winminus' },
    winplus: { giftId: 6646, effect: 'winplus' },
    heckle: { likes: 100 },
    cheer: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up10: { amount: 10 },
    down10: { amount: 10 },
    reset: {},
  },
};
