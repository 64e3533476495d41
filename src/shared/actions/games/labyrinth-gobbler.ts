import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    ghostling: { giftId: 5655, effect: 'damage', amount: 5 },
    turbo: { giftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    chaser: { giftId: 5853, effect: 'damage', amount: 15 },
    bigspook: { giftId: 5879, effect: 'damage', amount: 30 },
    pack: { giftId: 5585, effect: 'damage', amount: 60 },
    mega: { giftId: 7168, effect: 'damage', amount: 100 },
    storm: { giftId: 11046, effect: 'reset' },
    pellet: { giftId: 6968, isHiddenInStudio: true },
    megamunch: { giftId: 6842, effect: 'heal', amount: 150 },
    wisp: { likes: 20, effect: 'trigger' },
    cherry: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    ghostling: { amount: 5 },
    turbo: { amount: 40 },
    chaser: { amount: 15 },
    bigspook: { amount: 30 },
    pack: { amount: 60 },
    mega: { amount: 100 },
    storm: {},
    megamunch: { amount: 150 },
    wisp: {},
    cherry: { amount: 3 },
  },
};
