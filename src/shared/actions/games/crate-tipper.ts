import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    punch: { gift: 5655 },
    slowfall: { gift: 5269 },
    down1: { gift: 5853, effect: 'damage', amount: 1 },
    up1: { gift: 8913, effect: 'heal', amount: 1 },
    save: { gift: 6968 },
    up10: { gift: 7168, effect: 'heal', amount: 10 },
    down10: { gift: 7122, effect: 'damage', amount: 10 },
    bigpunch: { gift: 5585 },
    reset: { gift: 11046, effect: 'reset' },
    winminus: { gift: 6090, effect: 'winminus' },
    winplus: { gift: 6646, effect: 'winplus' },
    likepunch: { likes: 100 },
    followchute: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up10: { amount: 10 },
    down10: { amount: 10 },
    reset: {},
  },
};
