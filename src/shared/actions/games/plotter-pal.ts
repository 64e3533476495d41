import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    mini: { follow: true, effect: 'trigger' },
    portrait: { giftId: 5655, effect: 'trigger' },
    colour: { giftId: 5487, effect: 'trigger' },
    vip: { giftId: 8913, effect: 'trigger' },
    refill: { giftId: 5658, effect: 'trigger' },
    crest: { giftId: 5879, effect: 'trigger' },
    turbo: { giftId: 5585, effect: 'trigger' },
    gantry: { giftId: 6007, effect: 'trigger' },
    masterpiece: { giftId: 7168, effect: 'trigger' },
    hall: { giftId: 11046, effect: 'trigger' },
  },
};
