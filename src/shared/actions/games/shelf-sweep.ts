import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    spill: { gift: 5655, effect: 'damage', amount: 20 },
    bagboy: { gift: 8913, effect: 'heal', amount: 80 },
    crate: { gift: 5853, effect: 'damage', amount: 80 },
    pallet: { gift: 5585, effect: 'damage', amount: 400 },
    nightcrew: { gift: 5660, effect: 'heal', amount: 400 },
    save: { gift: 6968 },
    closing: { gift: 5658 },
    bigspill: { gift: 11046, effect: 'reset' },
    aisledown: { gift: 6090 },
    aisleup: { gift: 6646 },
    mop: { likes: 20, effect: 'heal', amount: 20 },
    heckle: { follow: true, effect: 'damage', amount: 20, anim: 'spill' },
  },
  customAnimations: {
    spill: { amount: 20 },
    crate: { amount: 80 },
    pallet: { amount: 400 },
    mop: { amount: 20 },
    bagboy: { amount: 80 },
    nightcrew: { amount: 400 },
    bigspill: {},
  },
};
