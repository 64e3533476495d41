/*
 * Binds gifts to this game's actions, many of which carry no effect; those that do change the win
 * count or reset.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * win3plus and win3minus point at the winplus and winminus animations, so those two entries serve
 * four actions and must stay.
 */
export const actions: GameActions = {
  builtIn: {
    throw: { defaultGiftId: 5655 },
    car: { defaultGiftId: 5269 },
    boost: { defaultGiftId: 5487 },
    punch: { defaultGiftId: 5853 },
    fling: { defaultGiftId: 5879 },
    winminus: { defaultGiftId: 5585, effect: 'winminus' },
    winplus: { defaultGiftId: 5660, effect: 'winplus' },
    explode: { defaultGiftId: 7168 },
    save: { defaultGiftId: 6968 },
    win3plus: { defaultGiftId: 6267, effect: 'winplus', animationId: 'winplus' },
    win3minus: { defaultGiftId: 6007, effect: 'winminus', animationId: 'winminus' },
    meteor: { defaultGiftId: 7122 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    convoy: { defaultGiftId: 6842, effect: 'winplus' },
    likeboost: {},
    followthrow: { firesOnFollow: true },
  },
  customAnimations: {
    winplus: {},
    winminus: {},
    reset: {},
  },
};
