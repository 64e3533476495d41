/*
 * Binds gifts, likes and follows to this game's heal, damage and reset actions, with bird and
 * train matched at 24.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * heckle borrows the boulder animation but deals 1, not 4. cheer has its own animation entry yet
 * shares bird's sticker.
 */
export const actions: GameActions = {
  builtIn: {
    bird: { defaultGiftId: 5655, effect: 'heal', amount: 24, dynamicOptional: true },
    boulder: { defaultGiftId: 5269, effect: 'damage', amount: 4 },
    ufo: { defaultGiftId: 5879, effect: 'damage', amount: 10 },
    train: { defaultGiftId: 5853, effect: 'damage', amount: 24 },
    meteor: { defaultGiftId: 11046, effect: 'reset' },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1, animationId: 'boulder' },
  },
  customAnimations: {
    bird: {},
    train: {},
    ufo: {},
    boulder: {},
    meteor: {},
    cheer: {},
  },
  stickerFiles: { cheer: 'bird' },
  extraStickers: ['hopper'],
};
