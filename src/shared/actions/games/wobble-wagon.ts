import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    tailwind: { gift: 5487, effect: 'heal', amount: 100 },
    pothole: { gift: 5655, effect: 'damage', amount: 5 },
    boulder: { gift: 5853, effect: 'damage', amount: 15 },
    gust: { gift: 5879, effect: 'damage', amount: 30 },
    ufo: { gift: 5585, effect: 'damage', amount: 60 },
    monster: { gift: 7168, effect: 'damage', amount: 100 },
    tornado: { gift: 11046, effect: 'reset' },
    rescue: { gift: 6968, studioHidden: true },
    tornado_small: { gift: 6267, effect: 'reset', anim: 'tornado', isNew: true },
    rescue_small: { gift: 5658, isNew: true, studioHidden: true },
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
