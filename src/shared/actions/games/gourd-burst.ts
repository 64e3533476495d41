/*
 * Binds gifts and the follow event to up and down amounts, plus four plain triggers.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * snip is the one entry that goes down: its 15 equals five handfuls of 3. The ups run from 1 to
 * 250.
 */
export const actions: GameActions = {
  builtIn: {
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'up', amount: 1 },
    handful: { defaultGiftId: 5655, effect: 'up', amount: 3 },
    fistful: { defaultGiftId: 5487, effect: 'up', amount: 10 },
    snip: { defaultGiftId: 5853, effect: 'down', amount: 15 },
    giant: { defaultGiftId: 5658, effect: 'up', amount: 25 },
    hardhat: { defaultGiftId: 5879, effect: 'trigger' },
    crate: { defaultGiftId: 5660, effect: 'up', amount: 60 },
    turbo: { defaultGiftId: 6007, effect: 'trigger' },
    blaster: { defaultGiftId: 6267, effect: 'trigger' },
    mallet: { defaultGiftId: 11046, effect: 'trigger' },
    golden: { defaultGiftId: 6842, effect: 'up', amount: 250 },
  },
  customAnimations: null,
};
