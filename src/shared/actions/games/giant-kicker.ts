import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    throw: { gift: 5655 },
    car: { gift: 5269 },
    boost: { gift: 5487 },
    punch: { gift: 5853 },
    fling: { gift: 5879 },
    winminus: { gift: 5585, effect: 'winminus' },
    winplus: { gift: 5660, effect: 'winplus' },
    explode: { gift: 7168 },
    save: { gift: 6968 },
    win3plus: { gift: 6267, effect: 'winplus', anim: 'winplus' },
    win3minus: { gift: 6007, effect: 'winminus', anim: 'winminus' },
    meteor: { gift: 7122 },
    reset: { gift: 11046, effect: 'reset' },
    convoy: { gift: 6842, effect: 'winplus' },
    likeboost: {},
    followthrow: { follow: true },
  },
  customAnimations: {
    winplus: {},
    winminus: {},
    reset: {},
  },
};
