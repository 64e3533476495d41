import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    dmg1: { gift: 5655, effect: 'damage', amount: 1, anim: 'hammer' },
    dmg25: { gift: 5853, effect: 'damage', amount: 25, anim: 'tnt' },
    dmg75: { gift: 5879, effect: 'damage', amount: 75, anim: 'rocket' },
    dmg150: { gift: 5585, effect: 'damage', amount: 150, anim: 'meteor' },
    galaxy: { gift: 11046, effect: 'reset', anim: 'nuke' },
    heal: { gift: 8913, effect: 'heal', anim: 'cupid' },
  },
  customAnimations: {
    hammer: {},
    tnt: {},
    rocket: {},
    meteor: {},
    nuke: {},
    cupid: {},
  },
};
