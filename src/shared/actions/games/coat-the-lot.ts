import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    mud: { giftId: 5655, effect: 'damage', amount: 500 },
    balloon: { giftId: 8913, effect: 'heal', amount: 2000 },
    sprinkler: { giftId: 5853, effect: 'damage', amount: 2000 },
    mystery: { giftId: 5658 },
    squirrel: { giftId: 5879 },
    bigbrush: { giftId: 9947 },
    graffiti: { giftId: 5585, effect: 'damage', amount: 10_000 },
    crew: { giftId: 5660, effect: 'heal', amount: 10_000 },
    bonk: { giftId: 6007 },
    painters: { giftId: 7168 },
    gum: { giftId: 7122 },
    washout: { giftId: 11046, effect: 'reset' },
    inspector: { giftId: 6090 },
    duster: { giftId: 6646 },
    touchup: { likes: 20, effect: 'heal', amount: 500 },
    welcome: { follow: true, effect: 'damage', amount: 500 },
  },
  customAnimations: {
    mud: { amount: 500 },
    sprinkler: { amount: 2000 },
    graffiti: { amount: 10_000 },
    touchup: { amount: 500 },
    balloon: { amount: 2000 },
    crew: { amount: 10_000 },
    washout: {},
  },
  iconKeys: {
    welcome: 'coat-welcome',
    crew: 'coat-crew',
  },
};
