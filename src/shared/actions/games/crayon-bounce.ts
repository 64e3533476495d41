import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jetpack: { gift: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    monster_drop: { gift: 5269, effect: 'damage', amount: 30 },
    soggy_ink: { gift: 5879, effect: 'damage', amount: 25 },
    down_draft: { gift: 5853, effect: 'damage', amount: 80 },
    eraser: { gift: 11046, effect: 'reset' },
  },
  customAnimations: {
    jetpack: {},
    monster_drop: {},
    down_draft: {},
    soggy_ink: {},
    eraser: {},
  },
};
