/*
 * Binds gifts, likes and follows to this game's actions, of which the level changes and the reset
 * have animation entries.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The six gift actions left out of customAnimations are the six in extraStickers. likepunch and
 * followchute reuse the sticker files of punch and slowfall, so removing those files would affect
 * both.
 */
export const actions: GameActions = {
  builtIn: {
    punch: { defaultGiftId: 5655 },
    slowfall: { defaultGiftId: 5269 },
    down1: { defaultGiftId: 5853, effect: 'damage', amount: 1 },
    up1: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    save: { defaultGiftId: 6968 },
    up10: { defaultGiftId: 7168, effect: 'heal', amount: 10 },
    down10: { defaultGiftId: 7122, effect: 'damage', amount: 10 },
    bigpunch: { defaultGiftId: 5585 },
    reset: { defaultGiftId: 11046, effect: 'reset' },
    winminus: { defaultGiftId: 6090, effect: 'winminus' },
    winplus: { defaultGiftId: 6646, effect: 'winplus' },
    likepunch: { defaultTrigger: { type: 'likes', threshold: 100 } },
    followchute: { defaultTrigger: { type: 'follow' } },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up10: { amount: 10 },
    down10: { amount: 10 },
    reset: {},
  },
  stickerFiles: { likepunch: 'punch', followchute: 'slowfall' },
  extraStickers: ['punch', 'slowfall', 'save', 'bigpunch', 'winminus', 'winplus'],
};
