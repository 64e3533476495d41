import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jelly: { giftId: 5655, effect: 'damage', amount: 5, animationId: 'jellyfish' },
    feast: { giftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    eel: { giftId: 5853, effect: 'damage', amount: 15 },
    anchor: { giftId: 5879, effect: 'damage', amount: 30 },
    torpedo: { giftId: 5585, effect: 'damage', amount: 60 },
    orca: { giftId: 7168, effect: 'damage', amount: 100 },
    kraken: { giftId: 11046, effect: 'reset' },
    bitefree: { giftId: 6968 },
    frenzy: { giftId: 6842, effect: 'heal', amount: 150 },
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
