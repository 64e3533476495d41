/*
 * Declares actions that just have the trigger effect and carry no amount, one for a follow and the
 * others for gifts.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The keys and their order match this game's list in STICKER_TABLE, so a renamed key needs the
 * same change there.
 */
export const actions: GameActions = {
  builtIn: {
    mini: { defaultTrigger: { type: 'follow' }, effect: 'trigger' },
    portrait: { defaultGiftId: 5655, effect: 'trigger' },
    colour: { defaultGiftId: 5487, effect: 'trigger' },
    vip: { defaultGiftId: 8913, effect: 'trigger' },
    refill: { defaultGiftId: 5658, effect: 'trigger' },
    crest: { defaultGiftId: 5879, effect: 'trigger' },
    turbo: { defaultGiftId: 5585, effect: 'trigger' },
    gantry: { defaultGiftId: 6007, effect: 'trigger' },
    masterpiece: { defaultGiftId: 7168, effect: 'trigger' },
    hall: { defaultGiftId: 11046, effect: 'trigger' },
  },
  customAnimations: null,
};
