import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    bubble: { gift: 5655, effect: 'damage', amount: 1 },
    honk: { gift: 5853, effect: 'damage', amount: 5 },
    mud: { gift: 5879 },
    turbo: { gift: 9947 },
    drones: { gift: 5585, effect: 'damage', amount: 20 },
    carrier: { gift: 8913, effect: 'heal', amount: 5 },
    blimp: { gift: 5660, effect: 'heal', amount: 20 },
    jam: { gift: 7168, effect: 'heal', amount: 60 },
    storm: { gift: 11046, effect: 'reset' },
    fan: { gift: 6968 },
    inspector: { gift: 6090, effect: 'winminus' },
    trophy: { gift: 6646, effect: 'winplus' },
    cheer: { likes: 20, effect: 'heal', amount: 1, anim: 'carrier' },
    heckle: { follow: true, effect: 'damage', amount: 1, anim: 'honk' },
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
