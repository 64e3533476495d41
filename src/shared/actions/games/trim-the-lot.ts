import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toupee: { gift: 5655, effect: 'damage', amount: 500 },
    scissors: { gift: 8913, effect: 'heal', amount: 2000 },
    tonic: { gift: 5853, effect: 'damage', amount: 2000 },
    mystery: { gift: 5658 },
    cat: { gift: 5879 },
    bigbuzz: { gift: 9947 },
    ray: { gift: 5585, effect: 'damage', amount: 10_000 },
    bots: { gift: 5660, effect: 'heal', amount: 10_000 },
    slap: { gift: 6007 },
    squad: { gift: 7168 },
    gum: { gift: 7122 },
    miracle: { gift: 11046, effect: 'reset' },
    review: { gift: 6090 },
    giant: { gift: 6646 },
    snip: { likes: 20, effect: 'heal', amount: 500 },
    welcome: { follow: true, effect: 'damage', amount: 500 },
  },
  customAnimations: {
    toupee: { amount: 500 },
    tonic: { amount: 2000 },
    ray: { amount: 10_000 },
    snip: { amount: 500 },
    scissors: { amount: 2000 },
    bots: { amount: 10_000 },
    miracle: {},
  },
  iconKeys: {
    welcome: 'trim-welcome',
    giant: 'trim-giant',
    snip: 'scissors',
  },
};
