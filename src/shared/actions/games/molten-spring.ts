/*
 * Binds gifts, likes and follows to this game's heal, damage, win and reset actions, and repeats
 * each amount beside its animation.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * firebird's 50 stands in both builtIn and customAnimations, so edit them together; sink and
 * eruption are empty there because they have no amount. ascend has no animation entry and uses
 * firebird's sticker file, and phoenix has neither an effect nor an entry.
 */
export const actions: GameActions = {
  builtIn: {
    puff: { defaultGiftId: 5655, effect: 'heal', amount: 1 },
    pebble: { defaultGiftId: 5269, effect: 'damage', amount: 1 },
    firebird: { defaultGiftId: 8913, effect: 'heal', amount: 50, dynamicOptional: true },
    ember: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    boulder: { defaultGiftId: 5879, effect: 'damage', amount: 10 },
    geyser: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    sink: { defaultGiftId: 6090, effect: 'winminus' },
    ascend: { defaultGiftId: 6646, effect: 'winplus' },
    eruption: { defaultGiftId: 11046, effect: 'reset' },
    titan: { defaultGiftId: 7168, effect: 'damage', amount: 50 },
    phoenix: { defaultGiftId: 6968 },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    puff: { amount: 1 },
    pebble: { amount: 1 },
    firebird: { amount: 50 },
    ember: { amount: 5 },
    boulder: { amount: 10 },
    geyser: { amount: 25 },
    sink: {},
    eruption: {},
    titan: { amount: 50 },
    cheer: { amount: 1 },
    heckle: { amount: 1 },
  },
  stickerFiles: { ascend: 'firebird' },
};
