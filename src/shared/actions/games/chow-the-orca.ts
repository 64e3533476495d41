import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jelly: { gift: 5655, effect: 'damage', amount: 5, anim: 'jellyfish' },
    feast: { gift: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    eel: { gift: 5853, effect: 'damage', amount: 15 },
    anchor: { gift: 5879, effect: 'damage', amount: 30 },
    torpedo: { gift: 5585, effect: 'damage', amount: 60 },
    orca: { gift: 7168, effect: 'damage', amount: 100 },
    kraken: { gift: 11046, effect: 'reset' },
    bitefree: { gift: 6968 },
    frenzy: { gift: 6842, effect: 'heal', amount: 150 },
    krill: { likes: 20, effect: 'heal', amount: 1 },
    snack: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    jellyfish: {},
    feast: {},
    eel: {},
    anchor: {},
    torpedo: {},
    orca: {},
    kraken: {},
    frenzy: {},
    krill: {},
    snack: {},
  },
};
