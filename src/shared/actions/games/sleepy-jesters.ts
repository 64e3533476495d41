/*
 * Declares heals and damage of 1 and 5, a reset, and actions given only by key and trigger.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * cheer and heckle borrow sticker files: stickerFiles points them to balloon and skip.
 * STICKER_TABLE holds the same two exceptions for this game, so a change here belongs there too.
 */
export const actions: GameActions = {
  builtIn: {
    skip: { defaultGiftId: 5655 },
    balloon: { defaultGiftId: 5487 },
    push: { defaultGiftId: 5269 },
    stop: { defaultGiftId: 5658 },
    up1: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    down1: { defaultGiftId: 5853, effect: 'damage', amount: 1 },
    pushtoggle: { defaultGiftId: 5879 },
    save: { defaultGiftId: 6968 },
    jack: { defaultGiftId: 6007 },
    down5: { defaultGiftId: 5585, effect: 'damage', amount: 5 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    up5: { defaultGiftId: 5660, effect: 'heal', amount: 5 },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 } },
    heckle: { defaultTrigger: { type: 'follow' } },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
  stickerFiles: { cheer: 'balloon', heckle: 'skip' },
};
