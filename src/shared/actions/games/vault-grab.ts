import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    cashdrop: { giftId: 5655, effect: 'damage', amount: 50 },
    bagman: { giftId: 8913, effect: 'heal', amount: 200 },
    deposit: { giftId: 5853, effect: 'damage', amount: 200 },
    cop: { giftId: 5879 },
    truck: { giftId: 5585, effect: 'damage', amount: 1000 },
    crew: { giftId: 5660, effect: 'heal', amount: 1000 },
    insideman: { giftId: 7168 },
    swat: { giftId: 7122 },
    restock: { giftId: 11046, effect: 'reset' },
    seized: { giftId: 6090 },
    biglift: { giftId: 6646 },
    raccoon: { likes: 20, effect: 'heal', amount: 50 },
    welcome: { follow: true, effect: 'damage', amount: 50, animationId: 'cashdrop' },
  },
  customAnimations: {
    cashdrop: { amount: 50 },
    deposit: { amount: 200 },
    truck: { amount: 1000 },
    raccoon: { amount: 50 },
    bagman: { amount: 200 },
    crew: { amount: 1000 },
    restock: {},
  },
};
