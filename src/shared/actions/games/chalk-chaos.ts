import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    minus1: { giftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    minus100: { giftId: 5853, effect: 'damage', amount: 25, animationId: 'tnt' },
    rocket: { giftId: 5879, effect: 'damage', amount: 75 },
    chopper: { giftId: 5585, effect: 'damage', amount: 150 },
    reset: { giftId: 11046, effect: 'reset', animationId: 'nuke' },
    rewind: { giftId: 5660, effect: 'rewind' },
    heal: { giftId: 8913, effect: 'heal', animationId: 'cupid' },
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
