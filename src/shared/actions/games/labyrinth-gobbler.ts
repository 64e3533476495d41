import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    ghostling: { gift: 5655, effect: 'damage', amount: 5 },
    turbo: { gift: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    chaser: { gift: 5853, effect: 'damage', amount: 15 },
    bigspook: { gift: 5879, effect: 'damage', amount: 30 },
    pack: { gift: 5585, effect: 'damage', amount: 60 },
    mega: { gift: 7168, effect: 'damage', amount: 100 },
    storm: { gift: 11046, effect: 'reset' },
    pellet: { gift: 6968, studioHidden: true },
    megamunch: { gift: 6842, effect: 'heal', amount: 150 },
    wisp: { likes: 20, effect: 'trigger' },
    cherry: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    ghostling: { amount: 5 },
    turbo: { amount: 40 },
    chaser: { amount: 15 },
    bigspook: { amount: 30 },
    pack: { amount: 60 },
    mega: { amount: 100 },
    storm: {},
    megamunch: { amount: 150 },
    wisp: {},
    cherry: { amount: 3 },
  },
};
