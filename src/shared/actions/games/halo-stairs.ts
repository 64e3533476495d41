import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    halo: { giftId: 5655, effect: 'heal', amount: 1, isNew: true },
    bomb: { giftId: 5269, effect: 'damage', amount: 1 },
    wings: { giftId: 5487, effect: 'heal', amount: 50, dynamicOptional: true },
    bombcluster: { giftId: 5853, effect: 'damage', amount: 5 },
    ice: { giftId: 5879, effect: 'damage', amount: 10 },
    ram: { giftId: 5585, effect: 'damage', amount: 25 },
    collapse: { giftId: 7168, effect: 'damage', amount: 50, isNew: true },
    winplus: { giftId: 6646, effect: 'winplus', isNew: true },
    winminus: { giftId: 6090, effect: 'winminus', isNew: true },
    storm: { giftId: 11046, effect: 'reset', isNew: true },
    angel: { giftId: 6968, isNew: true },
    cheer: { likes: 20, effect: 'heal', amount: 1, isNew: true },
    heckle: { follow: true, effect: 'damage', amount: 1, isNew: true },
  },
  customAnimations: {
    halo: {},
    bomb: {},
    wings: {},
    bombcluster: {},
    ice: {},
    ram: {},
    collapse: {},
    storm: {},
    cheer: {},
    heckle: {},
  },
};
