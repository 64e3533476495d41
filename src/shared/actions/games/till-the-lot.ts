import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    snowball: { giftId: 5655, effect: 'damage', amount: 2500 },
    reindeer: { giftId: 8913, effect: 'heal', amount: 10_000 },
    cannon: { giftId: 5853, effect: 'damage', amount: 10_000 },
    pup: { giftId: 5879 },
    dumptruck: { giftId: 5585, effect: 'damage', amount: 50_000 },
    plowcrew: { giftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { giftId: 7168 },
    blizzard: { giftId: 7122 },
    avalanche: { giftId: 11046, effect: 'reset' },
    townplow: { giftId: 6090 },
    jetblower: { giftId: 6646 },
    penguin: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, animationId: 'snowball' },
  },
  customAnimations: {
    snowball: { amount: 2500 },
    cannon: { amount: 10_000 },
    dumptruck: { amount: 50_000 },
    penguin: { amount: 2500 },
    reindeer: { amount: 10_000 },
    plowcrew: { amount: 50_000 },
    avalanche: {},
  },
};
