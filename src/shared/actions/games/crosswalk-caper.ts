import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bird: { gift: 5655, effect: 'heal', amount: 24, dynamicOptional: true },
    boulder: { gift: 5269, effect: 'damage', amount: 4 },
    ufo: { gift: 5879, effect: 'damage', amount: 10 },
    train: { gift: 5853, effect: 'damage', amount: 24 },
    meteor: { gift: 11046, effect: 'reset' },
    cheer: { likes: 20, effect: 'heal', amount: 1 },
    heckle: { follow: true, effect: 'damage', amount: 1, anim: 'boulder' },
  },
  customAnimations: {
    bird: {},
    train: {},
    ufo: {},
    boulder: {},
    meteor: {},
    cheer: {},
  },
};
