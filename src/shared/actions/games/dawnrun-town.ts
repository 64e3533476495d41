import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jetpack: { gift: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    barrier: { gift: 5269, effect: 'damage', amount: 3 },
    slick: { gift: 5879, effect: 'damage', amount: 3 },
    shockwave: { gift: 5853, effect: 'damage', amount: 80 },
    truck: { gift: 5585, effect: 'damage', amount: 60 },
    warp: { gift: 11046, effect: 'reset' },
    cheer: { likes: 20, effect: 'heal', amount: 3 },
    heckle: { follow: true, effect: 'damage', amount: 1, anim: 'barrier' },
  },
  customAnimations: {
    jetpack: {},
    barrier: {},
    slick: {},
    shockwave: {},
    truck: {},
    warp: {},
    cheer: {},
  },
};
