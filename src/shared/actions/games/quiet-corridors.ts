import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    burn: { gift: 5655 },
    addtime: { gift: 5269 },
    slap: { gift: 5487 },
    down2: { gift: 5879, effect: 'damage', amount: 2, anim: 'down1' },
    up2: { gift: 5658, effect: 'heal', amount: 2, anim: 'up1' },
    freeze: { gift: 9947 },
    save: { gift: 6968 },
    wheel: { gift: 9101 },
    mega: { gift: 7122 },
    hush: { gift: 7168 },
    reset: { gift: 11046, effect: 'reset' },
    winminus: { gift: 6090, effect: 'winminus' },
    winplus: { gift: 6646, effect: 'winplus' },
    up1: { gift: 8913, effect: 'heal', amount: 1 },
    down1: { gift: 5853, effect: 'damage', amount: 1 },
    up5: { gift: 5660, effect: 'heal', amount: 5 },
    down5: { gift: 5585, effect: 'damage', amount: 5 },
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
