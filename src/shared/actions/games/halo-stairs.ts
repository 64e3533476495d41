/*
 * Binds gifts, likes and follows to this game's heal, damage, win and reset actions, flagging the
 * newer ones with isNew.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Ten of the thirteen actions have a customAnimations entry; the other three, winplus, winminus
 * and angel, are in extraStickers, so an action moved between the two lists should leave the
 * first. The largest heal, wings, equals the largest damage, collapse, at 50.
 */
export const actions: GameActions = {
  builtIn: {
    halo: { defaultGiftId: 5655, effect: 'heal', amount: 1, isNew: true },
    bomb: { defaultGiftId: 5269, effect: 'damage', amount: 1 },
    wings: { defaultGiftId: 5487, effect: 'heal', amount: 50, dynamicOptional: true },
    bombcluster: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    ice: { defaultGiftId: 5879, effect: 'damage', amount: 10 },
    ram: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    collapse: { defaultGiftId: 7168, effect: 'damage', amount: 50, isNew: true },
    winplus: { defaultGiftId: 6646, effect: 'winplus', isNew: true },
    winminus: { defaultGiftId: 6090, effect: 'winminus', isNew: true },
    storm: { defaultGiftId: 11046, effect: 'reset', isNew: true },
    angel: { defaultGiftId: 6968, isNew: true },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1, isNew: true },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1, isNew: true },
  },
  customAnimations: {
    halo: {},
    bomb: {},
    wings: {},
    bombcluster: {},
    ice: {},
    ram: {},
    collapse: {},
    storm: {},
    cheer: {},
    heckle: {},
  },
  extraStickers: ['winplus', 'winminus', 'angel'],
};
