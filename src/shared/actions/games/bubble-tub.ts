import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { giftId: 5655, effect: 'damage', amount: 50 },
    helper: { giftId: 8913, effect: 'heal', amount: 200 },
    cannon: { giftId: 5853, effect: 'damage', amount: 200 },
    drop: { giftId: 5585, effect: 'damage', amount: 1000 },
    sweeper: { giftId: 5660, effect: 'heal', amount: 1000 },
    save: { giftId: 6968 },
    monster: { giftId: 6007 },
    flood: { giftId: 11046, effect: 'reset' },
    roomdown: { giftId: 6090 },
    roomup: { giftId: 6646 },
    net: { likes: 20, effect: 'heal', amount: 50 },
    heckle: { follow: true, effect: 'damage', amount: 50, animationId: 'toss' },
  },
  customAnimations: {
    toss: { amount: 50 },
    cannon: { amount: 200 },
    drop: { amount: 1000 },
    net: { amount: 50 },
    helper: { amount: 200 },
    sweeper: { amount: 1000 },
    flood: {},
  },
  iconKeys: {
    net: 'tub-net',
    helper: 'tub-host',
  },
};
