/*
 * Declares damage and heals in sizes of 500, 2000 and 10,000, a reset, and actions without an
 * effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The icon key of snip is scissors, which is also the key of the 2000 heal, though snip heals 500
 * and has its own animation entry. welcome names no animation, unlike its namesake in
 * tack-the-lot, which borrows toss. The eight extraStickers are the eight actions without an
 * effect.
 */
export const actions: GameActions = {
  builtIn: {
    toupee: { defaultGiftId: 5655, effect: 'damage', amount: 500 },
    scissors: { defaultGiftId: 8913, effect: 'heal', amount: 2000 },
    tonic: { defaultGiftId: 5853, effect: 'damage', amount: 2000 },
    mystery: { defaultGiftId: 5658 },
    cat: { defaultGiftId: 5879 },
    bigbuzz: { defaultGiftId: 9947 },
    ray: { defaultGiftId: 5585, effect: 'damage', amount: 10_000 },
    bots: { defaultGiftId: 5660, effect: 'heal', amount: 10_000 },
    slap: { defaultGiftId: 6007 },
    squad: { defaultGiftId: 7168 },
    gum: { defaultGiftId: 7122 },
    miracle: { defaultGiftId: 11046, effect: 'reset' },
    review: { defaultGiftId: 6090 },
    giant: { defaultGiftId: 6646 },
    snip: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 500 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 500 },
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
  extraStickers: ['squad', 'cat', 'mystery', 'bigbuzz', 'slap', 'gum', 'review', 'giant'],
};
