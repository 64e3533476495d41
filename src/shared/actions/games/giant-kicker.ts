import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    throw: { giftId: 5655 },
    car: { giftId: 5269 },
    boost: { giftId: 5487 },
    punch: { giftId: 5853 },
    fling: { giftId: 5879 },
    winminus: { giftId: 5585, effect: 'winminus' },
    winplus: { giftId: 5660, effect: 'winplus' },
    explode: { giftId: 7168 },
    save: { giftId: 6968 },
    win3plus: { giftId: 6267, effect: 'winplus', animationId: 'winplus' },
    win3minus: { giftId: 6007, effect: 'winminus', animationId: 'winminus' },
    meteor: { giftId: 7122 },
    reset: { giftId: 11046, effect: 'reset' },
    convoy: { giftId: 6842, effect: 'winplus' },
    likeboost: {},
    followthrow: { follow: true },
  },
  customAnimations: {
    winplus: {},
    winminus: {},
    reset: {},
  },
};
