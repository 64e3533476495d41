import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    hiccup: { giftId: 5655, effect: 'damage', amount: 1 },
    delivery: { giftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    fork: { giftId: 5853, effect: 'damage', amount: 5 },
    water: { giftId: 5879, effect: 'damage', amount: 10 },
    hotsauce: { giftId: 5585, effect: 'damage', amount: 25 },
    vacuum: { giftId: 7168, effect: 'damage', amount: 50 },
    doctor: { giftId: 11046, effect: 'reset' },
    hide: { giftId: 6968 },
    surgery: { giftId: 6090, effect: 'winminus' },
    movingday: { giftId: 6646, effect: 'winplus' },
    nail: { likes: 20, effect: 'heal', amount: 1 },
    helper: { follow: true, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    hiccup: { amount: 1 },
    delivery: { amount: 30 },
    fork: { amount: 5 },
    water: { amount: 10 },
    hotsauce: { amount: 25 },
    vacuum: { amount: 50 },
    doctor: {},
    nail: { amount: 1 },
    helper: { amount: 3 },
  },
};
