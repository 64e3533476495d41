import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    spring: { gift: 5655, effect: 'damage', amount: 2 },
    fireball: { gift: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    jelly: { gift: 5853, effect: 'damage', amount: 5 },
    updraft: { gift: 5879, effect: 'damage', amount: 12 },
    balloons: { gift: 5585, effect: 'damage', amount: 25 },
    rocket: { gift: 7168, effect: 'damage', amount: 50 },
    rebuild: { gift: 11046, effect: 'reset' },
    smashback: { gift: 6968 },
    meteor: { gift: 6842, effect: 'heal', amount: 100 },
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
