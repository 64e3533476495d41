import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    letter: { gift: 5655, effect: 'trigger' },
    time: { gift: 5269, effect: 'trigger' },
    firsts: { gift: 5487, effect: 'trigger' },
    swap: { gift: 8913, effect: 'trigger' },
    link: { gift: 5658, effect: 'heal', amount: 1 },
    snip: { gift: 5879, effect: 'damage', amount: 1 },
    break: { effect: 'damage' },
    overtime: { gift: 5585, effect: 'trigger' },
    brainstorm: { gift: 6007, effect: 'trigger' },
    reaction: { gift: 6267, effect: 'heal', amount: 5 },
    masterlink: { gift: 11046, effect: 'trigger' },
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
