import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    banana: { giftId: 5655, effect: 'damage', amount: 5 },
    reinforce: { giftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    blade: { giftId: 5853, effect: 'damage', amount: 15 },
    cannon: { giftId: 5879, effect: 'damage', amount: 30 },
    boulder: { giftId: 5585, effect: 'damage', amount: 60 },
    stampede: { giftId: 7168, effect: 'damage', amount: 100 },
    giant: { giftId: 11046, effect: 'reset' },
    airlift: { giftId: 6968 },
    legion: { giftId: 6842, effect: 'heal', amount: 150 },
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
