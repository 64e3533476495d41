import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    standard: { giftId: 5655, effect: 'trigger' },
    comfort: { follow: true, effect: 'trigger' },
    business: { giftId: 5487, effect: 'trigger' },
    first: { giftId: 8913, effect: 'trigger' },
    dome: { giftId: 5879, effect: 'trigger' },
    royal: { giftId: 5585, effect: 'trigger' },
    cab: { giftId: 11046, effect: 'trigger' },
  },
};
