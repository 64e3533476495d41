import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    heal_a: { gift: 8913, effect: 'heal', amount: 10, anim: 'cupid' },
    heal_b: { gift: 5487, effect: 'heal', amount: 10, anim: 'cupid' },
    hammer_a: { gift: 5655, effect: 'damage', amount: 1, anim: 'hammer' },
    hammer_b: { gift: 5269, effect: 'damage', amount: 1, anim: 'hammer' },
    tnt_a: { gift: 5879, effect: 'damage', amount: 12, anim: 'tnt' },
    tnt_b: { gift: 5658, effect: 'damage', amount: 12, anim: 'tnt' },
    rocket_a: { gift: 5659, effect: 'damage', amount: 30, anim: 'rocket' },
    rocket_b: { gift: 5585, effect: 'damage', amount: 30, anim: 'rocket' },
    meteor_a: { gift: 6267, effect: 'damage', amount: 75, anim: 'meteor' },
    meteor_b: { gift: 6007, effect: 'damage', amount: 75, anim: 'meteor' },
    steal_a: { gift: 7168, effect: 'steal', amount: 40, anim: 'steal', isNew: true },
    steal_b: { gift: 7122, effect: 'steal', amount: 40, anim: 'steal', isNew: true },
    nuke_a: { gift: 11046, effect: 'reset', anim: 'nuke' },
    nuke_b: { gift: 5587, effect: 'reset', anim: 'nuke' },
    save_a: { gift: 6968, isNew: true, studioHidden: true },
    save_b: { gift: 7264, isNew: true, studioHidden: true },
  },
  customAnimations: {
    cupid: {},
    hammer: {},
    tnt: {},
    rocket: {},
    meteor: {},
    steal: {},
    nuke: {},
  },
};
