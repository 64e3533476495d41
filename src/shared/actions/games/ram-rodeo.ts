import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    nitro: { giftId: 5655, effect: 'trigger' },
    bumper: { giftId: 5487, effect: 'trigger' },
    shockwave: { giftId: 5879, effect: 'trigger' },
    giant: { giftId: 5660, effect: 'trigger' },
    wrecking: { giftId: 7168, effect: 'trigger' },
    meteor: { giftId: 11046, effect: 'trigger' },
    king: { giftId: 6646, effect: 'trigger' },
    join: { effect: 'trigger' },
  },
};
