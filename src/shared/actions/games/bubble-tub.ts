/*
 * Binds gifts, likes and follows to damage, heal and reset actions, with separate tables for
 * animations, icons and stickers keyed by action name.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * heckle borrows the toss animation, which suits its equal amount of 50, so it has no
 * customAnimations entry. The four actions without an effect are exactly those in extraStickers.
 */
export const actions: GameActions = {
  builtIn: {
    toss: { defaultGiftId: 5655, effect: 'damage', amount: 50 },
    helper: { defaultGiftId: 8913, effect: 'heal', amount: 200 },
    cannon: { defaultGiftId: 5853, effect: 'damage', amount: 200 },
    drop: { defaultGiftId: 5585, effect: 'damage', amount: 1000 },
    sweeper: { defaultGiftId: 5660, effect: 'heal', amount: 1000 },
    save: { defaultGiftId: 6968 },
    monster: { defaultGiftId: 6007 },
    flood: { defaultGiftId: 11046, effect: 'reset' },
    roomdown: { defaultGiftId: 6090 },
    roomup: { defaultGiftId: 6646 },
    net: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 50 },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 50, animationId: 'toss' },
  },
  customAnimations: {
    toss: { amount: 50 },
    cannon: { amount: 200 },
    drop: { amount: 1000 },
    net: { amount: 50 },
    helper: { amount: 200 },
    sweeper: { amount: 1000 },
    flood: {},
  },
  iconKeys: {
    net: 'tub-net',
    helper: 'tub-host',
  },
  extraStickers: ['save', 'monster', 'roomdown', 'roomup'],
};
