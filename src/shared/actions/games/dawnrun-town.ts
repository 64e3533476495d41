import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jetpack: { giftId: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    barrier: { giftId: 5269, effect: 'damage', amount: 3 },
    slick: { giftId: 5879, effect: 'damage', amount: 3 },
    shockwave: { giftId: 5853, effect: 'damage', amount: 80 },
    truck: { giftId: 5585, effect: 'damage', amount: 60 },
    warp: { giftId: 11046, effect: 'reset' },
    cheer: { likes: 20, effect: 'heal', amount: 3 },
    heckle: { follow: true, effect: 'damage', amount: 1, animationId: 'barrier' },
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
