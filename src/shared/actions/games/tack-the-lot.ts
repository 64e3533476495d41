import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { gift: 5655, effect: 'damage', amount: 100 },
    beaver: { gift: 8913, effect: 'heal', amount: 400 },
    nailgun: { gift: 5853, effect: 'damage', amount: 400 },
    gull: { gift: 5879 },
    truck: { gift: 5585, effect: 'damage', amount: 2000 },
    crew: { gift: 5660, effect: 'heal', amount: 2000 },
    randtool: { gift: 5658 },
    bots: { gift: 7168 },
    storm: { gift: 7122 },
    bigpop: { gift: 11046, effect: 'reset' },
    inspector: { gift: 6090 },
    bigroll: { gift: 6646 },
    woodpecker: { likes: 20, effect: 'heal', amount: 100 },
    welcome: { follow: true, effect: 'damage', amount: 100, anim: 'toss' },
  },
  customAnimations: {
    toss: { amount: 100 },
    nailgun: { amount: 400 },
    truck: { amount: 2000 },
    woodpecker: { amount: 100 },
    beaver: { amount: 400 },
    crew: { amount: 2000 },
    bigpop: {},
  },
  iconKeys: {
    toss: 'tack-toss',
    truck: 'tack-truck',
    crew: 'tack-crew',
  },
};
