import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    welcome: { follow: true, effect: 'up', amount: 1 },
    handful: { gift: 5655, effect: 'up', amount: 3 },
    fistful: { gift: 5487, effect: 'up', amount: 10 },
    snip: { gift: 5853, effect: 'down', amount: 15 },
    giant: { gift: 5658, effect: 'up', amount: 25 },
    hardhat: { gift: 5879, effect: 'trigger' },
    crate: { gift: 5660, effect: 'up', amount: 60 },
    turbo: { gift: 6007, effect: 'trigger' },
    blaster: { gift: 6267, effect: 'trigger' },
    mallet: { gift: 11046, effect: 'trigger' },
    golden: { gift: 6842, effect: 'up', amount: 250 },
  },
};
