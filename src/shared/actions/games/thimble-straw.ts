/*
 * Declares damage from 1 to 100, heals from 1 to 150, a reset, and bulldoze, which has no effect
 * field.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * truck is renamed twice: its animationId is pickup, and stickerFiles leads pickup back to the
 * file truck. STICKER_TABLE therefore lists pickup, with the same exception. needle in
 * extraStickers is not an action.
 */
export const actions: GameActions = {
  builtIn: {
    bale: { defaultGiftId: 5655, effect: 'damage', amount: 5 },
    crew: { defaultGiftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    truck: { defaultGiftId: 5853, effect: 'damage', amount: 15, animationId: 'pickup' },
    combine: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    silo: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    airlift: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    haypocalypse: { defaultGiftId: 11046, effect: 'reset' },
    bulldoze: { defaultGiftId: 6968 },
    megadig: { defaultGiftId: 6842, effect: 'heal', amount: 150 },
    scoop: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    crow: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    bale: {},
    crew: {},
    pickup: {},
    combine: {},
    silo: {},
    airlift: {},
    haypocalypse: {},
    megadig: {},
    scoop: {},
    crow: {},
  },
  stickerFiles: { pickup: 'truck' },
  extraStickers: ['bulldoze', 'needle'],
};
