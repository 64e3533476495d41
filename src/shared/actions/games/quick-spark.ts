import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    slap: { giftId: 5655 },
    addtime: { giftId: 5269 },
    burn: { giftId: 6064 },
    down1: { giftId: 5853, effect: 'damage', amount: 1 },
    up1: { giftId: 8913, effect: 'heal', amount: 1 },
    freeze: { giftId: 5879 },
    save: { giftId: 6968 },
    wheel: { giftId: 5658 },
    up5: { giftId: 5660, effect: 'heal', amount: 5 },
    down5: { giftId: 5585, effect: 'damage', amount: 5 },
    reset: { giftId: 11046, effect: 'reset' },
    winminus: { giftId: 6090, effect: 'winminus' },
    winplus: { giftId: 6646, effect: 'winplus' },
    cheer: { likes: 20 },
    heckle: { follow: true },
  },
  customAnimations: {
    up1: { amount: 1 },
    down1: { amount: 1 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
