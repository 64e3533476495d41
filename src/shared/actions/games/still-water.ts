import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    pebble: { giftId: 5655 },
    decoy: { giftId: 5269 },
    push: { giftId: 5487 },
    up1: { giftId: 8913, effect: 'heal', amount: 1 },
    down1: { giftId: 5853, effect: 'damage', amount: 1 },
    hunt: { giftId: 6007 },
    save: { giftId: 6968 },
    reset: { giftId: 11046, effect: 'reset' },
    down4: { giftId: 5585, effect: 'damage', amount: 4 },
    up4: { giftId: 5660, effect: 'heal', amount: 4 },
    cheer: { likes: 20 },
    heckle: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up4: { amount: 4 },
    down4: { amount: 4 },
    reset: {},
  },
};
