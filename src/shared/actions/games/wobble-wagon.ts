/*
 * Declares damage from 5 to 100, a heal of 100, two resets, and two rescues flagged as hidden in
 * the studio.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * tornado_small shares the effect and animation of tornado, so its key, gift and isNew flag set it
 * apart. Both rescues have null as sticker file, and STICKER_TABLE lists neither. tow is a sticker
 * without an action.
 */
export const actions: GameActions = {
  builtIn: {
    tailwind: { defaultGiftId: 5487, effect: 'heal', amount: 100 },
    pothole: { defaultGiftId: 5655, effect: 'damage', amount: 5 },
    boulder: { defaultGiftId: 5853, effect: 'damage', amount: 15 },
    gust: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    ufo: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    monster: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    tornado: { defaultGiftId: 11046, effect: 'reset' },
    rescue: { defaultGiftId: 6968, isHiddenInStudio: true },
    tornado_small: { defaultGiftId: 6267, effect: 'reset', animationId: 'tornado', isNew: true },
    rescue_small: { defaultGiftId: 5658, isNew: true, isHiddenInStudio: true },
  },
  customAnimations: {
    tailwind: {},
    pothole: {},
    boulder: {},
    gust: {},
    ufo: {},
    monster: {},
    tornado: {},
  },
  stickerFiles: { rescue: null, rescue_small: null },
  extraStickers: ['tow'],
};
