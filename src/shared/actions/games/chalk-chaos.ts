/*
 * Binds seven gifts to damage, heal, rewind and reset actions and points several of them at
 * animations with different names.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * customAnimations is keyed by animationId where one is set: minus1 needs 'hammer', not 'minus1'.
 * The size of minus100 is its amount, 25.
 */
export const actions: GameActions = {
  builtIn: {
    minus1: { defaultGiftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    minus100: { defaultGiftId: 5853, effect: 'damage', amount: 25, animationId: 'tnt' },
    rocket: { defaultGiftId: 5879, effect: 'damage', amount: 75 },
    chopper: { defaultGiftId: 5585, effect: 'damage', amount: 150 },
    reset: { defaultGiftId: 11046, effect: 'reset', animationId: 'nuke' },
    rewind: { defaultGiftId: 5660, effect: 'rewind' },
    heal: { defaultGiftId: 8913, effect: 'heal', animationId: 'cupid' },
  },
  customAnimations: {
    hammer: {},
    tnt: {},
    rocket: {},
    chopper: {},
    nuke: {},
    rewind: {},
    cupid: {},
  },
};
