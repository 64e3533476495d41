/*
 * Declares damage and heals in sizes of 100, 400 and 2000, a reset, and actions without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * A size is kept in two places: hen heals 400 in builtIn, and its customAnimations entry says 400
 * too. welcome uses the toss animation at the same 100 damage, but the sticker file welcome. The
 * icon keys for toss and truck take an egg- prefix, as tack-the-lot has actions with the same two
 * keys.
 */
export const actions: GameActions = {
  builtIn: {
    toss: { defaultGiftId: 5655, effect: 'damage', amount: 100 },
    hen: { defaultGiftId: 8913, effect: 'heal', amount: 400 },
    turret: { defaultGiftId: 5853, effect: 'damage', amount: 400 },
    mystery: { defaultGiftId: 5658 },
    fox: { defaultGiftId: 5879 },
    truck: { defaultGiftId: 5585, effect: 'damage', amount: 2000 },
    gaggle: { defaultGiftId: 5660, effect: 'heal', amount: 2000 },
    smash: { defaultGiftId: 6007 },
    dogs: { defaultGiftId: 7168 },
    hawk: { defaultGiftId: 7122 },
    biglay: { defaultGiftId: 11046, effect: 'reset' },
    farmer: { defaultGiftId: 6090 },
    harvest: { defaultGiftId: 6646 },
    chick: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 100 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 100, animationId: 'toss' },
  },
  customAnimations: {
    toss: { amount: 100 },
    turret: { amount: 400 },
    truck: { amount: 2000 },
    chick: { amount: 100 },
    hen: { amount: 400 },
    gaggle: { amount: 2000 },
    biglay: {},
  },
  iconKeys: {
    toss: 'egg-toss',
    truck: 'egg-truck',
  },
  stickerFiles: { welcome: 'welcome' },
  extraStickers: ['dogs', 'fox', 'mystery', 'smash', 'hawk', 'farmer', 'harvest'],
};
