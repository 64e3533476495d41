import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    cloud: { gift: 5655, effect: 'damage', amount: 100 },
    coffee: { gift: 9947 },
    camel: { gift: 8913, effect: 'heal', amount: 400 },
    firetruck: { gift: 5853, effect: 'damage', amount: 400 },
    punch: { gift: 6007 },
    crab: { gift: 5879 },
    tanker: { gift: 5585, effect: 'damage', amount: 2000 },
    pump: { gift: 5660, effect: 'heal', amount: 2000 },
    jail: { gift: 7122 },
    sponge: { gift: 7168 },
    bottle: { gift: 5658 },
    brimswell: { gift: 11046, effect: 'reset' },
    tsunami: { gift: 6090 },
    plug: { gift: 6646 },
    pelican: { likes: 20, effect: 'heal', amount: 100 },
    welcome: { follow: true, effect: 'damage', amount: 100 },
  },
  customAnimations: {
    cloud: { amount: 100 },
    firetruck: { amount: 400 },
    tanker: { amount: 2000 },
    pelican: { amount: 100 },
    camel: { amount: 400 },
    pump: { amount: 2000 },
    brimswell: {},
  },
  iconKeys: {
    welcome: 'sip-welcome',
  },
};
