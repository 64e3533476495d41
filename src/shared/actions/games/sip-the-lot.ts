import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    cloud: { giftId: 5655, effect: 'damage', amount: 100 },
    coffee: { giftId: 9947 },
    camel: { giftId: 8913, effect: 'heal', amount: 400 },
    firetruck: { giftId: 5853, effect: 'damage', amount: 400 },
    punch: { giftId: 6007 },
    crab: { giftId: 5879 },
    tanker: { giftId: 5585, effect: 'damage', amount: 2000 },
    pump: { giftId: 5660, effect: 'heal', amount: 2000 },
    jail: { giftId: 7122 },
    sponge: { giftId: 7168 },
    bottle: { giftId: 5658 },
    brimswell: { giftId: 11046, effect: 'reset' },
    tsunami: { giftId: 6090 },
    plug: { giftId: 6646 },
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
