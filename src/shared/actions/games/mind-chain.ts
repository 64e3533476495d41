import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    letter: { giftId: 5655, effect: 'trigger' },
    time: { giftId: 5269, effect: 'trigger' },
    firsts: { giftId: 5487, effect: 'trigger' },
    swap: { giftId: 8913, effect: 'trigger' },
    link: { giftId: 5658, effect: 'heal', amount: 1 },
    snip: { giftId: 5879, effect: 'damage', amount: 1 },
    break: { effect: 'damage' },
    overtime: { giftId: 5585, effect: 'trigger' },
    brainstorm: { giftId: 6007, effect: 'trigger' },
    reaction: { giftId: 6267, effect: 'heal', amount: 5 },
    masterlink: { giftId: 11046, effect: 'trigger' },
  },
  customAnimations: {
    letter: {},
    time: {},
    firsts: {},
    swap: {},
    link: { amount: 1 },
    snip: { amount: 1 },
    break: {},
    overtime: {},
    brainstorm: {},
    reaction: { amount: 5 },
    masterlink: {},
  },
};
