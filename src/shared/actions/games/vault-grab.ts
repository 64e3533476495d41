import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    cashdrop: { gift: 5655, effect: 'damage', amount: 50 },
    bagman: { gift: 8913, effect: 'heal', amount: 200 },
    deposit: { gift: 5853, effect: 'damage', amount: 200 },
    cop: { gift: 5879 },
    truck: { gift: 5585, effect: 'damage', amount: 1000 },
    crew: { gift: 5660, effect: 'heal', amount: 1000 },
    insideman: { gift: 7168 },
    swat: { gift: 7122 },
    restock: { gift: 11046, effect: 'reset' },
    seized: { gift: 6090 },
    biglift: { gift: 6646 },
    raccoon: { likes: 20, effect: 'heal', amount: 50 },
    welcome: { follow: true, effect: 'damage', amount: 50, anim: 'cashdrop' },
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
