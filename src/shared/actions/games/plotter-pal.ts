import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    mini: { follow: true, effect: 'trigger' },
    portrait: { gift: 5655, effect: 'trigger' },
    colour: { gift: 5487, effect: 'trigger' },
    vip: { gift: 8913, effect: 'trigger' },
    refill: { gift: 5658, effect: 'trigger' },
    crest: { gift: 5879, effect: 'trigger' },
    turbo: { gift: 5585, effect: 'trigger' },
    gantry: { gift: 6007, effect: 'trigger' },
    masterpiece: { gift: 7168, effect: 'trigger' },
    hall: { gift: 11046, effect: 'trigger' },
  },
};
