import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    seed: { gift: 5655, effect: 'damage', amount: 2500 },
    goat: { gift: 8913, effect: 'heal', amount: 10_000 },
    sprinkler: { gift: 5853, effect: 'damage', amount: 10_000 },
    goose: { gift: 5879 },
    fertilizer: { gift: 5585, effect: 'damage', amount: 50_000 },
    crew: { gift: 5660, effect: 'heal', amount: 50_000 },
    robots: { gift: 7168 },
    storm: { gift: 7122 },
    overgrowth: { gift: 11046, effect: 'reset' },
    inspector: { gift: 6090 },
    bigmow: { gift: 6646 },
    rabbit: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, anim: 'seed' },
  },
  customAnimations: {
    seed: { amount: 2500 },
    sprinkler: { amount: 10_000 },
    fertilizer: { amount: 50_000 },
    rabbit: { amount: 2500 },
    goat: { amount: 10_000 },
    crew: { amount: 50_000 },
    overgrowth: {},
  },
};
