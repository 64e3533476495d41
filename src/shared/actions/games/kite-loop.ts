import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble: { gift: 5655, effect: 'heal', amount: 10, dynamicOptional: true },
    knock1: { gift: 5269, effect: 'damage', amount: 1, anim: 'fist' },
    knock10: { gift: 5853, effect: 'damage', amount: 3, anim: 'fan' },
    knock50: { gift: 5585, effect: 'damage', amount: 6, anim: 'jet' },
    train: { gift: 5978, effect: 'damage', amount: 10, isNew: true },
    wipe: { gift: 11046, effect: 'reset', anim: 'blackhole' },
  },
  customAnimations: {
    bubble: {},
    fist: {},
    fan: {},
    jet: {},
    train: {},
    blackhole: {},
  },
};
