import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    heal_a: { giftId: 8913, effect: 'heal', amount: 10, animationId: 'cupid' },
    heal_b: { giftId: 5487, effect: 'heal', amount: 10, animationId: 'cupid' },
    hammer_a: { giftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    hammer_b: { giftId: 5269, effect: 'damage', amount: 1, animationId: 'hammer' },
    tnt_a: { giftId: 5879, effect: 'damage', amount: 12, animationId: 'tnt' },
    tnt_b: { giftId: 5658, effect: 'damage', amount: 12, animationId: 'tnt' },
    rocket_a: { giftId: 5659, effect: 'damage', amount: 30, animationId: 'rocket' },
    rocket_b: { giftId: 5585, effect: 'damage', amount: 30, animationId: 'rocket' },
    meteor_a: { giftId: 6267, effect: 'damage', amount: 75, animationId: 'meteor' },
    meteor_b: { giftId: 6007, effect: 'damage', amount: 75, animationId: 'meteor' },
    steal_a: { giftId: 7168, effect: 'steal', amount: 40, animationId: 'steal', isNew: true },
    steal_b: { giftId: 7122, effect: 'steal', amount: 40, animationId: 'steal', isNew: true },
    nuke_a: { giftId: 11046, effect: 'reset', animationId: 'nuke' },
    nuke_b: { giftId: 5587, effect: 'reset', animationId: 'nuke' },
    save_a: { giftId: 6968, isNew: true, isHiddenInStudio: true },
    save_b: { giftId: 7264, isNew: true, isHiddenInStudio: true },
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
