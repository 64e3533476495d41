/*
 * Declares damage and heals in matching sizes of 100, 400 and 2000, a reset, and actions without
 * an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The sizes are repeated in customAnimations and have to agree, as with tanker at 2000 in both.
 * welcome does 100 damage like cloud, but names no animation and has an icon key of its own.
 * extraStickers holds the actions without an effect, plus straw, which is a sticker and not an
 * action.
 */
export const actions: GameActions = {
  builtIn: {
    cloud: { defaultGiftId: 5655, effect: 'damage', amount: 100 },
    coffee: { defaultGiftId: 9947 },
    camel: { defaultGiftId: 8913, effect: 'heal', amount: 400 },
    firetruck: { defaultGiftId: 5853, effect: 'damage', amount: 400 },
    punch: { defaultGiftId: 6007 },
    crab: { defaultGiftId: 5879 },
    tanker: { defaultGiftId: 5585, effect: 'damage', amount: 2000 },
    pump: { defaultGiftId: 5660, effect: 'heal', amount: 2000 },
    jail: { defaultGiftId: 7122 },
    sponge: { defaultGiftId: 7168 },
    bottle: { defaultGiftId: 5658 },
    brimswell: { defaultGiftId: 11046, effect: 'reset' },
    tsunami: { defaultGiftId: 6090 },
    plug: { defaultGiftId: 6646 },
    pelican: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 100 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 100 },
  },
  customAnimations: {
    cloud: { amount: 100 },
    firetruck: { amount: 400 },
    tanker: { amount: 2000 },
    pelican: { amount: 100 },
    camel: { amount: 400 },
    pump: { amount: 2000 },
    brimswell: {},
  },
  iconKeys: {
    welcome: 'sip-welcome',
  },
  extraStickers: ['coffee', 'punch', 'crab', 'jail', 'sponge', 'bottle', 'tsunami', 'plug', 'straw'],
};
