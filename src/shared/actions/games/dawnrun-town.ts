/*
 * Binds gifts, likes and follows to this game's heal, damage and reset actions, with jetpack and
 * shockwave matched at 80.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * heckle is missing from customAnimations because it borrows the barrier animation, though it
 * deals 1 where barrier deals 3. cheer shares jetpack's sticker.
 */
export const actions: GameActions = {
  builtIn: {
    jetpack: { defaultGiftId: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    barrier: { defaultGiftId: 5269, effect: 'damage', amount: 3 },
    slick: { defaultGiftId: 5879, effect: 'damage', amount: 3 },
    shockwave: { defaultGiftId: 5853, effect: 'damage', amount: 80 },
    truck: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    warp: { defaultGiftId: 11046, effect: 'reset' },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 3 },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1, animationId: 'barrier' },
  },
  customAnimations: {
    jetpack: {},
    barrier: {},
    slick: {},
    shockwave: {},
    truck: {},
    warp: {},
    cheer: {},
  },
  stickerFiles: { cheer: 'jetpack' },
};
