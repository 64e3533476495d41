import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    welcome: { follow: true, effect: 'up', amount: 1 },
    handful: { giftId: 5655, effect: 'up', amount: 3 },
    fistful: { giftId: 5487, effect: 'up', amount: 10 },
    snip: { giftId: 5853, effect: 'down', amount: 15 },
    giant: { giftId: 5658, effect: 'up', amount: 25 },
    hardhat: { giftId: 5879, effect: 'trigger' },
    crate: { giftId: 5660, effect: 'up', amount: 60 },
    turbo: { giftId: 6007, effect: 'trigger' },
    blaster: { giftId: 6267, effect: 'trigger' },
    mallet: { giftId: 11046, effect: 'trigger' },
    golden: { giftId: 6842, effect: 'up', amount: 250 },
  },
};
