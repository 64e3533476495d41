import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    nitro: { gift: 5655, effect: 'trigger' },
    bumper: { gift: 5487, effect: 'trigger' },
    shockwave: { gift: 5879, effect: 'trigger' },
    giant: { gift: 5660, effect: 'trigger' },
    wrecking: { gift: 7168, effect: 'trigger' },
    meteor: { gift: 11046, effect: 'trigger' },
    king: { gift: 6646, effect: 'trigger' },
    join: { effect: 'trigger' },
  },
};
