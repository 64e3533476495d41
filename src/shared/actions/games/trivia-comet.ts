import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    time: { gift: 5655, effect: 'trigger' },
    crowd: { gift: 5487, effect: 'trigger' },
    fifty: { gift: 8913, effect: 'trigger' },
    skip: { gift: 5879, effect: 'trigger' },
    rescue: { gift: 6968, effect: 'trigger' },
    boost: { gift: 5660, effect: 'heal', amount: 1 },
    meteor: { gift: 11046, effect: 'damage', amount: 5 },
  },
  customAnimations: {
    time: {},
    crowd: {},
    fifty: {},
    skip: {},
    rescue: {},
    boost: { amount: 1 },
    meteor: { amount: 5 },
  },
};
