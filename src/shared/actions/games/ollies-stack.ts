import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    dmg1: { giftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    dmg25: { giftId: 5853, effect: 'damage', amount: 25, animationId: 'tnt' },
    dmg75: { giftId: 5879, effect: 'damage', amount: 75, animationId: 'rocket' },
    dmg150: { giftId: 5585, effect: 'damage', amount: 150, animationId: 'meteor' },
    galaxy: { giftId: 11046, effect: 'reset', animationId: 'nuke' },
    heal: { giftId: 8913, effect: 'heal', animationId: 'cupid' },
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
