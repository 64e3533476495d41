import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    tailwind: { giftId: 5487, effect: 'heal', amount: 100 },
    pothole: { giftId: 5655, effect: 'damage', amount: 5 },
    boulder: { giftId: 5853, effect: 'damage', amount: 15 },
    gust: { giftId: 5879, effect: 'damage', amount: 30 },
    ufo: { giftId: 5585, effect: 'damage', amount: 60 },
    monster: { giftId: 7168, effect: 'damage', amount: 100 },
    tornado: { giftId: 11046, effect: 'reset' },
    rescue: { giftId: 6968, isHiddenInStudio: true },
    tornado_small: { giftId: 6267, effect: 'reset', animationId: 'tornado', isNew: true },
    rescue_small: { giftId: 5658, isNew: true, isHiddenInStudio: true },
  },
  customAnimations: {
    tailwind: {},
    pothole: {},
    boulder: {},
    gust: {},
    ufo: {},
    monster: {},
    tornado: {},
  },
};
