import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    ice: { gift: 5655, effect: 'heal' },
    slime: { gift: 5269, effect: 'damage' },
    bucket: { gift: 8913, effect: 'heal' },
    slap: { gift: 5853, effect: 'damage' },
    scissors: { gift: 5879, effect: 'trigger' },
    torch: { gift: 5585, effect: 'damage' },
    detonator: { gift: 11046, effect: 'damage' },
    chain: { gift: 6646, effect: 'damage' },
    save: { gift: 5660, effect: 'heal' },
    cheer: { likes: 20, effect: 'heal', anim: 'ice' },
    heckle: { follow: true, effect: 'damage', anim: 'slime' },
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
