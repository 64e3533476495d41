import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    puff: { giftId: 5655, effect: 'heal', amount: 1 },
    pebble: { giftId: 5269, effect: 'damage', amount: 1 },
    firebird: { giftId: 8913, effect: 'heal', amount: 50, dynamicOptional: true },
    ember: { giftId: 5853, effect: 'damage', amount: 5 },
    boulder: { giftId: 5879, effect: 'damage', amount: 10 },
    geyser: { giftId: 5585, effect: 'damage', amount: 25 },
    sink: { giftId: 6090, effect: 'winminus' },
    ascend: { giftId: 6646, effect: 'winplus' },
    eruption: { giftId: 11046, effect: 'reset' },
    titan: { giftId: 7168, effect: 'damage', amount: 50 },
    phoenix: { giftId: 6968 },
    cheer: { likes: 20, effect: 'heal', amount: 1 },
    heckle: { follow: true, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    puff: { amount: 1 },
    pebble: { amount: 1 },
    firebird: { amount: 50 },
    ember: { amount: 5 },
    boulder: { amount: 10 },
    geyser: { amount: 25 },
    sink: {},
    eruption: {},
    titan: { amount: 50 },
    cheer: { amount: 1 },
    heckle: { amount: 1 },
  },
};
