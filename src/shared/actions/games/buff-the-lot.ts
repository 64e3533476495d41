import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    snowball: { gift: 5655, effect: 'damage', amount: 2500 },
    seal: { gift: 8913, effect: 'heal', amount: 10_000 },
    snowcannon: { gift: 5853, effect: 'damage', amount: 10_000 },
    fox: { gift: 5879 },
    slushtruck: { gift: 5585, effect: 'damage', amount: 50_000 },
    polishcrew: { gift: 5660, effect: 'heal', amount: 50_000 },
    robots: { gift: 7168 },
    blizzard: { gift: 7122 },
    bigfreeze: { gift: 11046, effect: 'reset' },
    snowcat: { gift: 6090 },
    jetresurfacer: { gift: 6646 },
    penguin: { likes: 20, effect: 'heal', amount: 2500 },
    welcome: { follow: true, effect: 'damage', amount: 2500, anim: 'snowball' },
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
