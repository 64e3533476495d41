import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    letter: { giftId: 5655, effect: 'trigger' },
    time: { giftId: 5269, effect: 'trigger' },
    region: { giftId: 5487, effect: 'trigger' },
    skip: { giftId: 8913, effect: 'trigger' },
    tailwind: { giftId: 5879, effect: 'heal', amount: 1 },
    storm: { giftId: 5585, effect: 'damage', amount: 3 },
    rescue: { giftId: 6968, effect: 'trigger' },
    jet: { giftId: 5660, effect: 'heal', amount: 3 },
    supersonic: { giftId: 7168, effect: 'heal', amount: 10 },
    worldtour: { giftId: 11046, effect: 'heal', amount: 30 },
  },
  customAnimations: {
    letter: {},
    time: {},
    region: {},
    skip: {},
    tailwind: { amount: 1 },
    storm: { amount: 3 },
    rescue: {},
    jet: { amount: 3 },
    supersonic: { amount: 10 },
    worldtour: { amount: 30 },
  },
};
