import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    letter: { gift: 5655, effect: 'trigger' },
    time: { gift: 5269, effect: 'trigger' },
    region: { gift: 5487, effect: 'trigger' },
    skip: { gift: 8913, effect: 'trigger' },
    tailwind: { gift: 5879, effect: 'heal', amount: 1 },
    storm: { gift: 5585, effect: 'damage', amount: 3 },
    rescue: { gift: 6968, effect: 'trigger' },
    jet: { gift: 5660, effect: 'heal', amount: 3 },
    supersonic: { gift: 7168, effect: 'heal', amount: 10 },
    worldtour: { gift: 11046, effect: 'heal', amount: 30 },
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
