import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    recruit: { follow: true, effect: 'trigger' },
    pounce: { giftId: 5655, effect: 'up', amount: 1 },
    pack: { giftId: 5487, effect: 'up', amount: 2 },
    charge: { giftId: 8913, effect: 'up', amount: 4 },
    bigpaw: { giftId: 5658, effect: 'up', amount: 6 },
    fence: { giftId: 5879, effect: 'trigger' },
    stampede: { giftId: 5585, effect: 'up', amount: 12 },
    frenzy: { giftId: 6007, effect: 'trigger' },
    flip: { giftId: 6267, effect: 'trigger' },
    megashot: { giftId: 11046, effect: 'up', amount: 30 },
    thief: { giftId: 6090, effect: 'winminus' },
    trophy: { giftId: 6646, effect: 'winplus' },
  },
};
