import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    mud: { gift: 5655, effect: 'damage', amount: 500 },
    balloon: { gift: 8913, effect: 'heal', amount: 2000 },
    sprinkler: { gift: 5853, effect: 'damage', amount: 2000 },
    mystery: { gift: 5658 },
    squirrel: { gift: 5879 },
    bigbrush: { gift: 9947 },
    graffiti: { gift: 5585, effect: 'damage', amount: 10_000 },
    crew: { gift: 5660, effect: 'heal', amount: 10_000 },
    bonk: { gift: 6007 },
    painters: { gift: 7168 },
    gum: { gift: 7122 },
    washout: { gift: 11046, effect: 'reset' },
    inspector: { gift: 6090 },
    duster: { gift: 6646 },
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
