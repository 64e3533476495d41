import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    rose: { gift: 5655, effect: 'build', amount: 1, anim: 'blocksmall' },
    rosa: { gift: 8913, effect: 'build', amount: 5, anim: 'blockmed' },
    hearts: { gift: 5660, effect: 'build', amount: 20, anim: 'blockbig' },
    tiktok: { gift: 5269, effect: 'destroy', amount: 1, anim: 'tntsmall' },
    boxing: { gift: 5853, effect: 'destroy', amount: 5, anim: 'tntmed' },
    confetti: { gift: 5585, effect: 'destroy', amount: 20, anim: 'tntbig' },
    jellyrain: { gift: 6842, effect: 'build', amount: 100, anim: 'blockbig' },
    barrage: { gift: 11046, effect: 'destroy', amount: 100, anim: 'tntbig' },
    cheer: { likes: 20, effect: 'build', amount: 1, anim: 'blocksmall' },
    heckle: { follow: true, effect: 'destroy', amount: 1, anim: 'tntsmall' },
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
