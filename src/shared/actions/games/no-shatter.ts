import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    tap: { gift: 5655, effect: 'damage', amount: 1 },
    crack: { gift: 5487, effect: 'damage', amount: 2 },
    spare: { gift: 8913, effect: 'heal', amount: 1 },
    hawk: { gift: 9101, effect: 'damage', amount: 5 },
    gust: { gift: 5658, effect: 'damage', amount: 8 },
    gull: { gift: 5853, effect: 'damage', amount: 12 },
    net: { gift: 6968, effect: 'trigger' },
    bell: { gift: 5585, effect: 'damage', amount: 25 },
    golden: { gift: 5660, effect: 'heal', amount: 3 },
    glazier: { gift: 5659, effect: 'heal', amount: 25 },
    quake: { gift: 6090, effect: 'winminus' },
    tornado: { gift: 11046, effect: 'reset' },
    goose: { gift: 6646, effect: 'winplus' },
    cheer: { likes: 25, effect: 'heal', amount: 1 },
    welcome: { follow: true, effect: 'heal', amount: 1 },
  },
  customAnimations: {
    tap: { amount: 1 },
    crack: { amount: 2 },
    hawk: { amount: 5 },
    gust: { amount: 8 },
    gull: { amount: 12 },
    bell: { amount: 25 },
    glazier: { amount: 25 },
    quake: {},
    cheer: { amount: 1 },
  },
};
