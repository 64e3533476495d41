import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    standard: { gift: 5655, effect: 'trigger' },
    comfort: { follow: true, effect: 'trigger' },
    business: { gift: 5487, effect: 'trigger' },
    first: { gift: 8913, effect: 'trigger' },
    dome: { gift: 5879, effect: 'trigger' },
    royal: { gift: 5585, effect: 'trigger' },
    cab: { gift: 11046, effect: 'trigger' },
  },
};
