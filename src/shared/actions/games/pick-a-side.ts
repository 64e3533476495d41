import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    power: { giftId: 8913, effect: 'trigger' },
    power_a: { giftId: 5655, effect: 'heal', amount: 1 },
    power_b: { giftId: 5269, effect: 'heal', amount: 1 },
    flip: { giftId: 11046, effect: 'trigger' },
    skip: { giftId: 5879, effect: 'trigger' },
    bigface: { giftId: 5585, effect: 'trigger' },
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
