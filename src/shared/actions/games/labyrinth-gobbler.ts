/*
 * Binds gifts, likes and follows to this game's damage, heal and reset actions, without a table of
 * custom animations.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * wisp fires per 20 likes as a trigger with no amount. pellet has no effect and is hidden in the
 * studio but still has a sticker.
 */
export const actions: GameActions = {
  builtIn: {
    ghostling: { defaultGiftId: 5655, effect: 'damage', amount: 5 },
    turbo: { defaultGiftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    chaser: { defaultGiftId: 5853, effect: 'damage', amount: 15 },
    bigspook: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    pack: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    mega: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    storm: { defaultGiftId: 11046, effect: 'reset' },
    pellet: { defaultGiftId: 6968, isHiddenInStudio: true },
    megamunch: { defaultGiftId: 6842, effect: 'heal', amount: 150 },
    wisp: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'trigger' },
    cherry: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 3 },
  },
  extraStickers: ['pellet', 'exit'],
};
