import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    tap: { giftId: 5655, effect: 'damage', amount: 1 },
    crack: { giftId: 5487, effect: 'damage', amount: 2 },
    spare: { giftId: 8913, effect: 'heal', amount: 1 },
    hawk: { giftId: 9101, effect: 'damage', amount: 5 },
    gust: { giftId: 5658, effect: 'damage', amount: 8 },
    gull: { giftId: 5853, effect: 'damage', amount: 12 },
    net: { giftId: 6968, effect: 'trigger' },
    bell: { giftId: 5585, effect: 'damage', amount: 25 },
    golden: { giftId: 5660, effect: 'heal', amount: 3 },
    glazier: { giftId: 5659, effect: 'heal', amount: 25 },
    quake: { giftId: 6090, effect: 'winminus' },
    tornado: { giftId: 11046, effect: 'reset' },
    goose: { giftId: 6646, effect: 'winplus' },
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
