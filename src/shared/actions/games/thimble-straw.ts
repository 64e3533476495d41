import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bale: { giftId: 5655, effect: 'damage', amount: 5 },
    crew: { giftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    truck: { giftId: 5853, effect: 'damage', amount: 15, animationId: 'pickup' },
    combine: { giftId: 5879, effect: 'damage', amount: 30 },
    silo: { giftId: 5585, effect: 'damage', amount: 60 },
    airlift: { giftId: 7168, effect: 'damage', amount: 100 },
    haypocalypse: { giftId: 11046, effect: 'reset' },
    bulldoze: { giftId: 6968 },
    megadig: { giftId: 6842, effect: 'heal', amount: 150 },
    scoop: { likes: 20, effect: 'heal', amount: 1 },
    crow: { follow: true, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    bale: {},
    crew: {},
    pickup: {},
    combine: {},
    silo: {},
    airlift: {},
    haypocalypse: {},
    megadig: {},
    scoop: {},
    crow: {},
  },
};
