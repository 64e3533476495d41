import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    puff: { gift: 5655, effect: 'heal', amount: 1 },
    pebble: { gift: 5269, effect: 'damage', amount: 1 },
    firebird: { gift: 8913, effect: 'heal', amount: 50, dynamicOptional: true },
    ember: { gift: 5853, effect: 'damage', amount: 5 },
    boulder: { gift: 5879, effect: 'damage', amount: 10 },
    geyser: { gift: 5585, effect: 'damage', amount: 25 },
    sink: { gift: 6090, effect: 'winminus' },
    ascend: { gift: 6646, effect: 'winplus' },
    eruption: { gift: 11046, effect: 'reset' },
    titan: { gift: 7168, effect: 'damage', amount: 50 },
    phoenix: { gift: 6968 },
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
