import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    burn: { giftId: 5655 },
    addtime: { giftId: 5269 },
    slap: { giftId: 5487 },
    down2: { giftId: 5879, effect: 'damage', amount: 2, animationId: 'down1' },
    up2: { giftId: 5658, effect: 'heal', amount: 2, animationId: 'up1' },
    freeze: { giftId: 9947 },
    save: { giftId: 6968 },
    wheel: { giftId: 9101 },
    mega: { giftId: 7122 },
    hush: { giftId: 7168 },
    reset: { giftId: 11046, effect: 'reset' },
    winminus: { giftId: 6090, effect: 'winminus' },
    winplus: { giftId: 6646, effect: 'winplus' },
    up1: { giftId: 8913, effect: 'heal', amount: 1 },
    down1: { giftId: 5853, effect: 'damage', amount: 1 },
    up5: { giftId: 5660, effect: 'heal', amount: 5 },
    down5: { giftId: 5585, effect: 'damage', amount: 5 },
    cheer: { likes: 20 },
    heckle: { follow: true },
  },
  customAnimations: {
    up1: { amount: 2 },
    down1: { amount: 2 },
    up5: { amount: 5 },
    down5: { amount: 5 },
    reset: {},
  },
};
