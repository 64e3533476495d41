/*
 * Binds ten gifts to this game's actions, mostly triggers, with a few that heal or damage.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * link and snip offset each other at 1. break has a damage effect but no gift or amount set here.
 */
export const actions: GameActions = {
  builtIn: {
    letter: { defaultGiftId: 5655, effect: 'trigger' },
    time: { defaultGiftId: 5269, effect: 'trigger' },
    firsts: { defaultGiftId: 5487, effect: 'trigger' },
    swap: { defaultGiftId: 8913, effect: 'trigger' },
    link: { defaultGiftId: 5658, effect: 'heal', amount: 1 },
    snip: { defaultGiftId: 5879, effect: 'damage', amount: 1 },
    break: { effect: 'damage' },
    overtime: { defaultGiftId: 5585, effect: 'trigger' },
    brainstorm: { defaultGiftId: 6007, effect: 'trigger' },
    reaction: { defaultGiftId: 6267, effect: 'heal', amount: 5 },
    masterlink: { defaultGiftId: 11046, effect: 'trigger' },
  },
};
