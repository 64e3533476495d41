import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    halo: { gift: 5655, effect: 'heal', amount: 1, isNew: true },
    bomb: { gift: 5269, effect: 'damage', amount: 1 },
    wings: { gift: 5487, effect: 'heal', amount: 50, dynamicOptional: true },
    bombcluster: { gift: 5853, effect: 'damage', amount: 5 },
    ice: { gift: 5879, effect: 'damage', amount: 10 },
    ram: { gift: 5585, effect: 'damage', amount: 25 },
    collapse: { gift: 7168, effect: 'damage', amount: 50, isNew: true },
    winplus: { gift: 6646, effect: 'winplus', isNew: true },
    winminus: { gift: 6090, effect: 'winminus', isNew: true },
    storm: { gift: 11046, effect: 'reset', isNew: true },
    angel: { gift: 6968, isNew: true },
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
