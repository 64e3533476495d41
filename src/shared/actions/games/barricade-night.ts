/*
 * Binds gifts, likes and follows to this game's actions, pairing damage and heal amounts with a
 * matching animation entry and giving one action a sticker instead.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * gunship carries no effect and is hidden in the studio, so it is absent from customAnimations and
 * listed in extraStickers. The 'barricade' sticker has no action behind it.
 */
export const actions: GameActions = {
  builtIn: {
    shambler: { defaultGiftId: 5655, effect: 'damage', amount: 5 },
    airstrike: { defaultGiftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    sprinter: { defaultGiftId: 5853, effect: 'damage', amount: 15 },
    brute: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    horde: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    armored: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    giant: { defaultGiftId: 11046, effect: 'reset' },
    gunship: { defaultGiftId: 6968, isHiddenInStudio: true },
    tankcolumn: { defaultGiftId: 6842, effect: 'heal', amount: 150 },
    crawler: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'damage', amount: 1 },
    soldier: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    shambler: {},
    airstrike: {},
    sprinter: {},
    brute: {},
    horde: {},
    armored: {},
    giant: {},
    tankcolumn: {},
    crawler: {},
    soldier: {},
  },
  extraStickers: ['gunship', 'barricade'],
};
