import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bird: { giftId: 5655, effect: 'heal', amount: 24, dynamicOptional: true },
    boulder: { giftId: 5269, effect: 'damage', amount: 4 },
    ufo: { giftId: 5879, effect: 'damage', amount: 10 },
    train: { giftId: 5853, effect: 'damage', amount: 24 },
    meteor: { giftId: 11046, effect: 'reset' },
    cheer: { likes: 20, effect: 'heal', amount: 1 },
    heckle: { follow: true, effect: 'damage', amount: 1, animationId: 'boulder' },
  },
  customAnimations: {
    bird: {},
    train: {},
    ufo: {},
    boulder: {},
    meteor: {},
    cheer: {},
  },
};
