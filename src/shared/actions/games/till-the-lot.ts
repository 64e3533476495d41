import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    snowball: { gift: 5655, effect: 'damage', amount: 2500 },
    reindeer: { gift: 8913, effect: 'heal', amount: 10_000 },
    cannon: { gift: 5853, effect: 'damage', amount: 10_000 },
    pup: { gift: 5879 },
    dumptruck: { gift: 5585, effect: 'damage', amount: 50_000 },
    plowcrew: { gift: 5660, effect: 'heal', amount: 50_000 },
    robots: { gift: 7168 },
    blizzard: { gift: 7122 },
    avalanche: { gift: 11046, effect: 'reset' },
    townplow: { gift: 6090 },
    jetblower: { gift: 6646 },
    penguin: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, anim: 'snowball' },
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
