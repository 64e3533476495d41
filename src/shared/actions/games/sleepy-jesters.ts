import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    skip: { gift: 5655 },
    balloon: { gift: 5487 },
    push: { gift: 5269 },
    stop: { gift: 5658 },
    up1: { gift: 8913, effect: 'heal', amount: 1 },
    down1: { gift: 5853, effect: 'damage', amount: 1 },
    pushtoggle: { gift: 5879 },
    save: { gift: 6968 },
    jack: { gift: 6007 },
    down5: { gift: 5585, effect: 'damage', amount: 5 },
    reset: { gift: 11046, effect: 'reset' },
    up5: { gift: 5660, effect: 'heal', amount: 5 },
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
