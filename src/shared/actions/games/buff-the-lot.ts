import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    snowball: { giftId: 5655, effect: 'damage', amount: 2500 },
    seal: { giftId: 8913, effect: 'heal', amount: 10_000 },
    snowcannon: { giftId: 5853, effect: 'damage', amount: 10_000 },
    fox: { giftId: 5879 },
    slushtruck: { giftId: 5585, effect: 'damage', amount: 50_000 },
    polishcrew: { giftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { giftId: 7168 },
    blizzard: { giftId: 7122 },
    bigfreeze: { giftId: 11046, effect: 'reset' },
    snowcat: { giftId: 6090 },
    jetresurfacer: { giftId: 6646 },
    penguin: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, animationId: 'snowball' },
  },
  customAnimations: {
    snowball: { amount: 2500 },
    snowcannon: { amount: 10_000 },
    slushtruck: { amount: 50_000 },
    penguin: { amount: 2500 },
    seal: { amount: 10_000 },
    polishcrew: { amount: 50_000 },
    bigfreeze: {},
  },
  iconKeys: {
    snowcannon: 'cannon',
    slushtruck: 'dumptruck',
    bigfreeze: 'avalanche',
    welcome: 'snowball',
  },
};
