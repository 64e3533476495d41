/*
 * Declares six gift actions, two that heal by 1 and four plain triggers.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * power_a and power_b have the same effect and amount, so only the key and the gift tell them
 * apart.
 */
export const actions: GameActions = {
  builtIn: {
    power: { defaultGiftId: 8913, effect: 'trigger' },
    power_a: { defaultGiftId: 5655, effect: 'heal', amount: 1 },
    power_b: { defaultGiftId: 5269, effect: 'heal', amount: 1 },
    flip: { defaultGiftId: 11046, effect: 'trigger' },
    skip: { defaultGiftId: 5879, effect: 'trigger' },
    bigface: { defaultGiftId: 5585, effect: 'trigger' },
  },
};
