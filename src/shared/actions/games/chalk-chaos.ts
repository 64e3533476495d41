import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    minus1: { gift: 5655, effect: 'damage', amount: 1, anim: 'hammer' },
    minus100: { gift: 5853, effect: 'damage', amount: 25, anim: 'tnt' },
    rocket: { gift: 5879, effect: 'damage', amount: 75 },
    chopper: { gift: 5585, effect: 'damage', amount: 150 },
    reset: { gift: 11046, effect: 'reset', anim: 'nuke' },
    rewind: { gift: 5660, effect: 'rewind' },
    heal: { gift: 8913, effect: 'heal', anim: 'cupid' },
  },
  customAnimations: {
    hammer: {},
    tnt: {},
    rocket: {},
    chopper: {},
    nuke: {},
    rewind: {},
    cupid: {},
  },
};
