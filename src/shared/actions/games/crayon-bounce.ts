import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    jetpack: { giftId: 5655, effect: 'heal', amount: 80, dynamicOptional: true },
    monster_drop: { giftId: 5269, effect: 'damage', amount: 30 },
    soggy_ink: { giftId: 5879, effect: 'damage', amount: 25 },
    down_draft: { giftId: 5853, effect: 'damage', amount: 80 },
    eraser: { giftId: 11046, effect: 'reset' },
  },
  customAnimations: {
    jetpack: {},
    monster_drop: {},
    down_draft: {},
    soggy_ink: {},
    eraser: {},
  },
};
