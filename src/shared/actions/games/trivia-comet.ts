/*
 * Declares five plain triggers, a heal of 1 and damage of 5, each tied to a gift.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Keys and order equal this game's list in STICKER_TABLE.
 */
export const actions: GameActions = {
  builtIn: {
    time: { defaultGiftId: 5655, effect: 'trigger' },
    crowd: { defaultGiftId: 5487, effect: 'trigger' },
    fifty: { defaultGiftId: 8913, effect: 'trigger' },
    skip: { defaultGiftId: 5879, effect: 'trigger' },
    rescue: { defaultGiftId: 6968, effect: 'trigger' },
    boost: { defaultGiftId: 5660, effect: 'heal', amount: 1 },
    meteor: { defaultGiftId: 11046, effect: 'damage', amount: 5 },
  },
};
