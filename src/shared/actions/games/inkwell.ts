/*
 * Binds six gifts and the follow event to plain triggers, none with an amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * customAnimations is explicitly null rather than an empty table.
 */
export const actions: GameActions = {
  builtIn: {
    line: { defaultTrigger: { type: 'follow' }, effect: 'trigger' },
    heart: { defaultGiftId: 5655, effect: 'trigger' },
    ink: { defaultGiftId: 5487, effect: 'trigger' },
    stickers: { defaultGiftId: 8913, effect: 'trigger' },
    gold: { defaultGiftId: 5879, effect: 'trigger' },
    page: { defaultGiftId: 5585, effect: 'trigger' },
    honour: { defaultGiftId: 11046, effect: 'trigger' },
  },
  customAnimations: null,
};
