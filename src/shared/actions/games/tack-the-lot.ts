import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { giftId: 5655, effect: 'damage', amount: 100 },
    beaver: { giftId: 8913, effect: 'heal', amount: 400 },
    nailgun: { giftId: 5853, effect: 'damage', amount: 400 },
    gull: { giftId: 5879 },
    truck: { giftId: 5585, effect: 'damage', amount: 2000 },
    crew: { giftId: 5660, effect: 'heal', amount: 2000 },
    randtool: { giftId: 5658 },
    bots: { giftId: 7168 },
    storm: { giftId: 7122 },
    bigpop: { giftId: 11046, effect: 'reset' },
    inspector: { giftId: 6090 },
    bigroll: { giftId: 6646 },
    woodpecker: { likes: 20, effect: 'heal', amount: 100 },
    welcome: { follow: true, effect: 'damage', amount: 100, animationId: 'toss' },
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
