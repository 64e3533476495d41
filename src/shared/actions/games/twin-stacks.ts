/*
 * Declares build amounts from 1 to 100, a win, and a wreck with 25 damage.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * topout has the winplus effect rather than build, so it carries no amount. wreck names no default
 * trigger. The icon keys take a stacks- prefix, while plain keys such as crate occur in other
 * games too.
 */
export const actions: GameActions = {
  builtIn: {
    slab: { defaultGiftId: 5655, effect: 'build', amount: 1 },
    crate: { defaultGiftId: 5487, effect: 'build', amount: 3 },
    boost: { defaultGiftId: 8913, effect: 'build', amount: 5 },
    crane: { defaultGiftId: 5879, effect: 'build', amount: 10 },
    golden: { defaultGiftId: 5585, effect: 'build', amount: 25 },
    storey: { defaultGiftId: 6007, effect: 'build', amount: 40 },
    pillar: { defaultGiftId: 7168, effect: 'build', amount: 100 },
    topout: { defaultGiftId: 11046, effect: 'winplus' },
    wreck: { effect: 'damage', amount: 25 },
  },
  iconKeys: {
    crate: 'stacks-crate',
    boost: 'stacks-boost',
    crane: 'stacks-crane',
    golden: 'stacks-golden',
  },
  extraStickers: ['topout'],
};
