/*
 * Declares damage from 2 to 50, heals from 1 to 100, a reset and one action without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The animation entries are empty, so an amount is written once, in builtIn. The likes threshold
 * and the amount are separate numbers: nudge needs 20 likes and heals 1. helix in extraStickers is
 * not an action.
 */
export const actions: GameActions = {
  builtIn: {
    spring: { defaultGiftId: 5655, effect: 'damage', amount: 2 },
    fireball: { defaultGiftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    jelly: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    updraft: { defaultGiftId: 5879, effect: 'damage', amount: 12 },
    balloons: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    rocket: { defaultGiftId: 7168, effect: 'damage', amount: 50 },
    rebuild: { defaultGiftId: 11046, effect: 'reset' },
    smashback: { defaultGiftId: 6968 },
    meteor: { defaultGiftId: 6842, effect: 'heal', amount: 100 },
    nudge: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    kick: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 2 },
  },
  customAnimations: {
    spring: {},
    fireball: {},
    jelly: {},
    updraft: {},
    balloons: {},
    rocket: {},
    rebuild: {},
    meteor: {},
    nudge: {},
    kick: {},
  },
  extraStickers: ['smashback', 'helix'],
};
