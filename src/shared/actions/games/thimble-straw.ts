import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bale: { gift: 5655, effect: 'damage', amount: 5 },
    crew: { gift: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    truck: { gift: 5853, effect: 'damage', amount: 15, anim: 'pickup' },
    combine: { gift: 5879, effect: 'damage', amount: 30 },
    silo: { gift: 5585, effect: 'damage', amount: 60 },
    airlift: { gift: 7168, effect: 'damage', amount: 100 },
    haypocalypse: { gift: 11046, effect: 'reset' },
    bulldoze: { gift: 6968 },
    megadig: { gift: 6842, effect: 'heal', amount: 150 },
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
