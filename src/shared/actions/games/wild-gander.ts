import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { giftId: 5655, effect: 'damage', amount: 100 },
    hen: { giftId: 8913, effect: 'heal', amount: 400 },
    turret: { giftId: 5853, effect: 'damage', amount: 400 },
    mystery: { giftId: 5658 },
    fox: { giftId: 5879 },
    truck: { giftId: 5585, effect: 'damage', amount: 2000 },
    gaggle: { giftId: 5660, effect: 'heal', amount: 2000 },
    smash: { giftId: 6007 },
    dogs: { giftId: 7168 },
    hawk: { giftId: 7122 },
    biglay: { giftId: 11046, effect: 'reset' },
    farmer: { giftId: 6090 },
    harvest: { giftId: 6646 },
    chick: { likes: 20, effect: 'heal', amount: 100 },
    welcome: { follow: true, effect: 'damage', amount: 100, animationId: 'toss' },
  },
  customAnimations: {
    toss: { amount: 100 },
    turret: { amount: 400 },
    truck: { amount: 2000 },
    chick: { amount: 100 },
    hen: { amount: 400 },
    gaggle: { amount: 2000 },
    biglay: {},
  },
  iconKeys: {
    toss: 'egg-toss',
    truck: 'egg-truck',
  },
};
