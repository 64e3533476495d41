import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    recruit: { follow: true, effect: 'trigger' },
    pounce: { gift: 5655, effect: 'up', amount: 1 },
    pack: { gift: 5487, effect: 'up', amount: 2 },
    charge: { gift: 8913, effect: 'up', amount: 4 },
    bigpaw: { gift: 5658, effect: 'up', amount: 6 },
    fence: { gift: 5879, effect: 'trigger' },
    stampede: { gift: 5585, effect: 'up', amount: 12 },
    frenzy: { gift: 6007, effect: 'trigger' },
    flip: { gift: 6267, effect: 'trigger' },
    megashot: { gift: 11046, effect: 'up', amount: 30 },
    thief: { gift: 6090, effect: 'winminus' },
    trophy: { gift: 6646, effect: 'winplus' },
  },
};
