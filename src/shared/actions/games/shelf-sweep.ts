import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    spill: { giftId: 5655, effect: 'damage', amount: 20 },
    bagboy: { giftId: 8913, effect: 'heal', amount: 80 },
    crate: { giftId: 5853, effect: 'damage', amount: 80 },
    pallet: { giftId: 5585, effect: 'damage', amount: 400 },
    nightcrew: { giftId: 5660, effect: 'heal', amount: 400 },
    save: { giftId: 6968 },
    closing: { giftId: 5658 },
    bigspill: { giftId: 11046, effect: 'reset' },
    aisledown: { giftId: 6090 },
    aisleup: { giftId: 6646 },
    mop: { likes: 20, effect: 'heal', amount: 20 },
    heckle: { follow: true, effect: 'damage', amount: 20, animationId: 'spill' },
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
