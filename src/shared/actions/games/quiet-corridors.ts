/*
 * Ties gifts, likes and a follow to heals, damage, a reset, win changes and actions without an
 * effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * up2 and down2 have no animation entries of their own: their animationId points to up1 and down1,
 * whose amount there is 2, while the actions up1 and down1 change by 1. Stickers aren't shared in
 * this way, as STICKER_TABLE lists up2 and down2 as separate ids.
 */
export const actions: GameActions = {
  builtIn: {
    burn: { defaultGiftId: 5655 },
    addtime: { defaultGiftId: 5269 },
    slap: { defaultGiftId: 5487 },
    down2: { defaultGiftId: 5879, effect: 'damage', amount: 2, animationId: 'down1' },
    up2: { defaultGiftId: 5658, effect: 'heal', amount: 2, animationId: 'up1' },
    freeze: { defaultGiftId: 9947 },
    save: { defaultGiftId: 6968 },
    wheel: { defaultGiftId: 9101 },
    mega: { defaultGiftId: 7122 },
    hush: { defaultGiftId: 7168 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    winminus: { defaultGiftId: 6090, effect: 'winminus' },
    winplus: { defaultGiftId: 6646, effect: 'winplus' },
    up1: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    down1: { defaultGiftId: 5853, effect: 'damage', amount: 1 },
    up5: { defaultGiftId: 5660, effect: 'heal', amount: 5 },
    down5: { defaultGiftId: 5585, effect: 'damage', amount: 5 },
    cheer: { defaultLikes: 20 },
    heckle: { firesOnFollow: true },
  },
  customAnimations: {
    up1: { amount: 2 },
    down1: { amount: 2 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
