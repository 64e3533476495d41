/*
 * Binds gifts, likes and follows to paired build and destroy actions in sizes 1, 5, 20 and 100,
 * with ten actions sharing six animations.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Animations are looked up by animationId, so customAnimations holds no action names. The sizes 20
 * and 100 share an animation: hearts and jellyrain both use 'blockbig', and only amount tells them
 * apart.
 */
export const actions: GameActions = {
  builtIn: {
    rose: { defaultGiftId: 5655, effect: 'build', amount: 1, animationId: 'blocksmall' },
    rosa: { defaultGiftId: 8913, effect: 'build', amount: 5, animationId: 'blockmed' },
    hearts: { defaultGiftId: 5660, effect: 'build', amount: 20, animationId: 'blockbig' },
    tiktok: { defaultGiftId: 5269, effect: 'destroy', amount: 1, animationId: 'tntsmall' },
    boxing: { defaultGiftId: 5853, effect: 'destroy', amount: 5, animationId: 'tntmed' },
    confetti: { defaultGiftId: 5585, effect: 'destroy', amount: 20, animationId: 'tntbig' },
    jellyrain: { defaultGiftId: 6842, effect: 'build', amount: 100, animationId: 'blockbig' },
    barrage: { defaultGiftId: 11046, effect: 'destroy', amount: 100, animationId: 'tntbig' },
    cheer: {
      defaultTrigger: { type: 'likes', threshold: 20 },
      effect: 'build',
      amount: 1,
      animationId: 'blocksmall',
    },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'destroy', amount: 1, animationId: 'tntsmall' },
  },
  customAnimations: {
    blocksmall: {},
    blockmed: {},
    blockbig: {},
    tntsmall: {},
    tntmed: {},
    tntbig: {},
  },
};
