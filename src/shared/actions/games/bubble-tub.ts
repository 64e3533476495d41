import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    toss: { gift: 5655, effect: 'damage', amount: 50 },
    helper: { gift: 8913, effect: 'heal', amount: 200 },
    cannon: { gift: 5853, effect: 'damage', amount: 200 },
    drop: { gift: 5585, effect: 'damage', amount: 1000 },
    sweeper: { gift: 5660, effect: 'heal', amount: 1000 },
    save: { gift: 6968 },
    monster: { gift: 6007 },
    flood: { gift: 11046, effect: 'reset' },
    roomdown: { gift: 6090 },
    roomup: { gift: 6646 },
    net: { likes: 20, effect: 'heal', amount: 50 },
    heckle: { follow: true, effect: 'damage', amount: 50, anim: 'toss' },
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
