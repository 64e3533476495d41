import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    shambler: { gift: 5655, effect: 'damage', amount: 5 },
    airstrike: { gift: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    sprinter: { gift: 5853, effect: 'damage', amount: 15 },
    brute: { gift: 5879, effect: 'damage', amount: 30 },
    horde: { gift: 5585, effect: 'damage', amount: 60 },
    armored: { gift: 7168, effect: 'damage', amount: 100 },
    giant: { gift: 11046, effect: 'reset' },
    gunship: { gift: 6968, studioHidden: true },
    tankcolumn: { gift: 6842, effect: 'heal', amount: 150 },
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
