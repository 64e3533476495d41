import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    shambler: { giftId: 5655, effect: 'damage', amount: 5 },
    airstrike: { giftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    sprinter: { giftId: 5853, effect: 'damage', amount: 15 },
    brute: { giftId: 5879, effect: 'damage', amount: 30 },
    horde: { giftId: 5585, effect: 'damage', amount: 60 },
    armored: { giftId: 7168, effect: 'damage', amount: 100 },
    giant: { giftId: 11046, effect: 'reset' },
    gunship: { giftId: 6968, isHiddenInStudio: true },
    tankcolumn: { giftId: 6842, effect: 'heal', amount: 150 },
    crawler: { likes: 20, effect: 'damage', amount: 1 },
    soldier: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    shambler: {},
    airstrike: {},
    sprinter: {},
    brute: {},
    horde: {},
    armored: {},
    giant: {},
    tankcolumn: {},
    crawler: {},
    soldier: {},
  },
};
