import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble: { giftId: 5655, effect: 'damage', amount: 1 },
    honk: { giftId: 5853, effect: 'damage', amount: 5 },
    mud: { giftId: 5879 },
    turbo: { giftId: 9947 },
    drones: { giftId: 5585, effect: 'damage', amount: 20 },
    carrier: { giftId: 8913, effect: 'heal', amount: 5 },
    blimp: { giftId: 5660, effect: 'heal', amount: 20 },
    jam: { giftId: 7168, effect: 'heal', amount: 60 },
    storm: { giftId: 11046, effect: 'reset' },
    fan: { giftId: 6968 },
    inspector: { giftId: 6090, effect: 'winminus' },
    trophy: { giftId: 6646, effect: 'winplus' },
    cheer: { likes: 20, effect: 'heal', amount: 1, animationId: 'carrier' },
    heckle: { follow: true, effect: 'damage', amount: 1, animationId: 'honk' },
  },
  customAnimations: {
    bubble: { amount: 1 },
    honk: { amount: 5 },
    drones: { amount: 20 },
    carrier: { amount: 5 },
    blimp: { amount: 20 },
    jam: { amount: 60 },
    storm: {},
  },
};
