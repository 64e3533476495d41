import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    time: { giftId: 5655, effect: 'trigger' },
    crowd: { giftId: 5487, effect: 'trigger' },
    fifty: { giftId: 8913, effect: 'trigger' },
    skip: { giftId: 5879, effect: 'trigger' },
    rescue: { giftId: 6968, effect: 'trigger' },
    boost: { giftId: 5660, effect: 'heal', amount: 1 },
    meteor: { giftId: 11046, effect: 'damage', amount: 5 },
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
