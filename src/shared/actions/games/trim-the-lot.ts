import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toupee: { giftId: 5655, effect: 'damage', amount: 500 },
    scissors: { giftId: 8913, effect: 'heal', amount: 2000 },
    tonic: { giftId: 5853, effect: 'damage', amount: 2000 },
    mystery: { giftId: 5658 },
    cat: { giftId: 5879 },
    bigbuzz: { giftId: 9947 },
    ray: { giftId: 5585, effect: 'damage', amount: 10_000 },
    bots: { giftId: 5660, effect: 'heal', amount: 10_000 },
    slap: { giftId: 6007 },
    squad: { giftId: 7168 },
    gum: { giftId: 7122 },
    miracle: { giftId: 11046, effect: 'reset' },
    review: { giftId: 6090 },
    giant: { giftId: 6646 },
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
