import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    banana: { gift: 5655, effect: 'damage', amount: 5 },
    reinforce: { gift: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    blade: { gift: 5853, effect: 'damage', amount: 15 },
    cannon: { gift: 5879, effect: 'damage', amount: 30 },
    boulder: { gift: 5585, effect: 'damage', amount: 60 },
    stampede: { gift: 7168, effect: 'damage', amount: 100 },
    giant: { gift: 11046, effect: 'reset' },
    airlift: { gift: 6968 },
    legion: { gift: 6842, effect: 'heal', amount: 150 },
    cheer: { likes: 20, effect: 'heal', amount: 1 },
    recruit: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    banana: {},
    reinforce: {},
    blade: {},
    cannon: {},
    boulder: {},
    stampede: {},
    giant: {},
    legion: {},
    cheer: {},
    recruit: {},
  },
};
