import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    pebble: { gift: 5655 },
    decoy: { gift: 5269 },
    push: { gift: 5487 },
    up1: { gift: 8913, effect: 'heal', amount: 1 },
    down1: { gift: 5853, effect: 'damage', amount: 1 },
    hunt: { gift: 6007 },
    save: { gift: 6968 },
    reset: { gift: 11046, effect: 'reset' },
    down4: { gift: 5585, effect: 'damage', amount: 4 },
    up4: { gift: 5660, effect: 'heal', amount: 4 },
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
