/*
 * Declares damage and heals in sizes of 50, 200 and 1000, a reset, and actions without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * welcome borrows the cashdrop animation and does the same 50 damage, so the amount of cashdrop in
 * customAnimations holds for both. STICKER_TABLE lists no welcome for this game. The extraStickers
 * are the five actions without an effect.
 */
export const actions: GameActions = {
  builtIn: {
    cashdrop: { defaultGiftId: 5655, effect: 'damage', amount: 50 },
    bagman: { defaultGiftId: 8913, effect: 'heal', amount: 200 },
    deposit: { defaultGiftId: 5853, effect: 'damage', amount: 200 },
    cop: { defaultGiftId: 5879 },
    truck: { defaultGiftId: 5585, effect: 'damage', amount: 1000 },
    crew: { defaultGiftId: 5660, effect: 'heal', amount: 1000 },
    insideman: { defaultGiftId: 7168 },
    swat: { defaultGiftId: 7122 },
    restock: { defaultGiftId: 11046, effect: 'reset' },
    seized: { defaultGiftId: 6090 },
    biglift: { defaultGiftId: 6646 },
    raccoon: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 50 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 50, animationId: 'cashdrop' },
  },
  customAnimations: {
    cashdrop: { amount: 50 },
    deposit: { amount: 200 },
    truck: { amount: 1000 },
    raccoon: { amount: 50 },
    bagman: { amount: 200 },
    crew: { amount: 1000 },
    restock: {},
  },
  extraStickers: ['insideman', 'cop', 'swat', 'seized', 'biglift'],
};
