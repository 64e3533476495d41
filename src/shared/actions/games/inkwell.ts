import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    line: { follow: true, effect: 'trigger' },
    heart: { gift: 5655, effect: 'trigger' },
    ink: { gift: 5487, effect: 'trigger' },
    stickers: { gift: 8913, effect: 'trigger' },
    gold: { gift: 5879, effect: 'trigger' },
    page: { gift: 5585, effect: 'trigger' },
    honour: { gift: 11046, effect: 'trigger' },
  },
};
