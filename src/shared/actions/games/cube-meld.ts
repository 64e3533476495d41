import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    rose: { giftId: 5655, effect: 'build', amount: 1, animationId: 'blocksmall' },
    rosa: { giftId: 8913, effect: 'build', amount: 5, animationId: 'blockmed' },
    hearts: { giftId: 5660, effect: 'build', amount: 20, animationId: 'blockbig' },
    tiktok: { giftId: 5269, effect: 'destroy', amount: 1, animationId: 'tntsmall' },
    boxing: { giftId: 5853, effect: 'destroy', amount: 5, animationId: 'tntmed' },
    confetti: { giftId: 5585, effect: 'destroy', amount: 20, animationId: 'tntbig' },
    jellyrain: { giftId: 6842, effect: 'build', amount: 100, animationId: 'blockbig' },
    barrage: { giftId: 11046, effect: 'destroy', amount: 100, animationId: 'tntbig' },
    cheer: { likes: 20, effect: 'build', amount: 1, animationId: 'blocksmall' },
    heckle: { follow: true, effect: 'destroy', amount: 1, animationId: 'tntsmall' },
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
