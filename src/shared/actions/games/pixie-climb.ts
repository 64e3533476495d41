/*
 * Maps gifts, likes and a follow to moves up or down, a reset and win changes.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Moves come in pairs by size: rainbow and kick 1, eagle and dragon 10, fairy and reaper 100.
 * Several actions can share one animation through animationId: kick and heckle both name
 * trollfoot, and cheer borrows rainbow. lightning has two defaults, a gift and 100 likes. Its
 * sticker file is null, and STICKER_TABLE lists no lightning for this game.
 */
export const actions: GameActions = {
  builtIn: {
    rainbow: { defaultGiftId: 5655, effect: 'up', amount: 1, dynamicOptional: true },
    kick: { defaultGiftId: 5269, effect: 'down', amount: 1, animationId: 'trollfoot' },
    eagle: { defaultGiftId: 8913, effect: 'up', amount: 10, dynamicOptional: true },
    dragon: { defaultGiftId: 5853, effect: 'down', amount: 10 },
    fairy: { defaultGiftId: 5660, effect: 'up', amount: 100, dynamicOptional: true },
    reaper: { defaultGiftId: 5585, effect: 'down', amount: 100 },
    lightning: { defaultGiftId: 5879, defaultLikes: 100, effect: 'down', amount: 10 },
    giant: { defaultGiftId: 11046, effect: 'reset', isNew: true },
    winminus: { defaultGiftId: 6090, effect: 'winminus', animationId: 'mimic' },
    winplus: { defaultGiftId: 6646, effect: 'winplus', animationId: 'spellbook' },
    catch: { defaultGiftId: 6968, isNew: true },
    cheer: { defaultLikes: 20, effect: 'up', amount: 1, animationId: 'rainbow', isNew: true },
    heckle: { firesOnFollow: true, effect: 'down', amount: 1, animationId: 'trollfoot', isNew: true },
  },
  customAnimations: {
    rainbow: {},
    eagle: {},
    fairy: {},
    trollfoot: {},
    dragon: {},
    reaper: {},
    lightning: {},
    spellbook: {},
    mimic: {},
    giant: {},
  },
  stickerFiles: { cheer: 'cheer', heckle: 'heckle', lightning: null },
  extraStickers: ['catch', 'cheer', 'heckle'],
};
