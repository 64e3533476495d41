import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    skip: { giftId: 5655 },
    balloon: { giftId: 5487 },
    push: { giftId: 5269 },
    stop: { giftId: 5658 },
    up1: { giftId: 8913, effect: 'heal', amount: 1 },
    down1: { giftId: 5853, effect: 'damage', amount: 1 },
    pushtoggle: { giftId: 5879 },
    save: { giftId: 6968 },
    jack: { giftId: 6007 },
    down5: { giftId: 5585, effect: 'damage', amount: 5 },
    reset: { giftId: 11046, effect: 'reset' },
    up5: { giftId: 5660, effect: 'heal', amount: 5 },
    cheer: { likes: 20 },
    heckle: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
