import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { gift: 5655, effect: 'damage', amount: 100 },
    hen: { gift: 8913, effect: 'heal', amount: 400 },
    turret: { gift: 5853, effect: 'damage', amount: 400 },
    mystery: { gift: 5658 },
    fox: { gift: 5879 },
    truck: { gift: 5585, effect: 'damage', amount: 2000 },
    gaggle: { gift: 5660, effect: 'heal', amount: 2000 },
    smash: { gift: 6007 },
    dogs: { gift: 7168 },
    hawk: { gift: 7122 },
    biglay: { gift: 11046, effect: 'reset' },
    farmer: { gift: 6090 },
    harvest: { gift: 6646 },
    chick: { likes: 20, effect: 'heal', amount: 100 },
    welcome: { follow: true, effect: 'damage', amount: 100, anim: 'toss' },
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
