import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    ice: { giftId: 5655, effect: 'heal' },
    slime: { giftId: 5269, effect: 'damage' },
    bucket: { giftId: 8913, effect: 'heal' },
    slap: { giftId: 5853, effect: 'damage' },
    scissors: { giftId: 5879, effect: 'trigger' },
    torch: { giftId: 5585, effect: 'damage' },
    detonator: { giftId: 11046, effect: 'damage' },
    chain: { giftId: 6646, effect: 'damage' },
    save: { giftId: 5660, effect: 'heal' },
    cheer: { likes: 20, effect: 'heal', animationId: 'ice' },
    heckle: { follow: true, effect: 'damage', animationId: 'slime' },
  },
  customAnimations: {
    ice: {},
    slime: {},
    bucket: {},
    slap: {},
    scissors: {},
    torch: {},
    detonator: {},
    chain: {},
    save: {},
  },
};
