import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    seed: { giftId: 5655, effect: 'damage', amount: 2500 },
    goat: { giftId: 8913, effect: 'heal', amount: 10_000 },
    sprinkler: { giftId: 5853, effect: 'damage', amount: 10_000 },
    goose: { giftId: 5879 },
    fertilizer: { giftId: 5585, effect: 'damage', amount: 50_000 },
    crew: { giftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { giftId: 7168 },
    storm: { giftId: 7122 },
    overgrowth: { giftId: 11046, effect: 'reset' },
    inspector: { giftId: 6090 },
    bigmow: { giftId: 6646 },
    rabbit: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, animationId: 'seed' },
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
