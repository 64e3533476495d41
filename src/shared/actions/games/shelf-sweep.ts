/*
 * Declares damage and heals in three sizes, 20, 80 and 400, plus a reset and four actions without
 * an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * heckle borrows the spill animation, and both do 20 damage, so the amount of spill in
 * customAnimations fits either. The four extraStickers are the actions without an effect, which
 * have no entry in customAnimations.
 */
export const actions: GameActions = {
  builtIn: {
    spill: { defaultGiftId: 5655, effect: 'damage', amount: 20 },
    bagboy: { defaultGiftId: 8913, effect: 'heal', amount: 80 },
    crate: { defaultGiftId: 5853, effect: 'damage', amount: 80 },
    pallet: { defaultGiftId: 5585, effect: 'damage', amount: 400 },
    nightcrew: { defaultGiftId: 5660, effect: 'heal', amount: 400 },
    save: { defaultGiftId: 6968 },
    closing: { defaultGiftId: 5658 },
    bigspill: { defaultGiftId: 11046, effect: 'reset' },
    aisledown: { defaultGiftId: 6090 },
    aisleup: { defaultGiftId: 6646 },
    mop: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 20 },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 20, animationId: 'spill' },
  },
  customAnimations: {
    spill: { amount: 20 },
    crate: { amount: 80 },
    pallet: { amount: 400 },
    mop: { amount: 20 },
    bagboy: { amount: 80 },
    nightcrew: { amount: 400 },
    bigspill: {},
  },
  extraStickers: ['save', 'closing', 'aisledown', 'aisleup'],
};
