import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    spring: { giftId: 5655, effect: 'damage', amount: 2 },
    fireball: { giftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    jelly: { giftId: 5853, effect: 'damage', amount: 5 },
    updraft: { giftId: 5879, effect: 'damage', amount: 12 },
    balloons: { giftId: 5585, effect: 'damage', amount: 25 },
    rocket: { giftId: 7168, effect: 'damage', amount: 50 },
    rebuild: { giftId: 11046, effect: 'reset' },
    smashback: { giftId: 6968 },
    meteor: { giftId: 6842, effect: 'heal', amount: 100 },
    nudge: { likes: 20, effect: 'heal', amount: 1 },
    kick: { follow: true, effect: 'heal', amount: 2 },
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
};
