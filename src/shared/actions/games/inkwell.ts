import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    line: { follow: true, effect: 'trigger' },
    heart: { giftId: 5655, effect: 'trigger' },
    ink: { giftId: 5487, effect: 'trigger' },
    stickers: { giftId: 8913, effect: 'trigger' },
    gold: { giftId: 5879, effect: 'trigger' },
    page: { giftId: 5585, effect: 'trigger' },
    honour: { giftId: 11046, effect: 'trigger' },
  },
};
