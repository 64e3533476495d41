import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    power: { gift: 8913, effect: 'trigger' },
    power_a: { gift: 5655, effect: 'heal', amount: 1 },
    power_b: { gift: 5269, effect: 'heal', amount: 1 },
    flip: { gift: 11046, effect: 'trigger' },
    skip: { gift: 5879, effect: 'trigger' },
    bigface: { gift: 5585, effect: 'trigger' },
  },
  customAnimations: {
    power: {},
    power_a: { amount: 1 },
    power_b: { amount: 1 },
    flip: {},
    skip: {},
    bigface: {},
  },
};
