import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    trot: { gift: 5655, effect: 'heal', amount: 10 },
    gallop: { gift: 5487, effect: 'heal', amount: 50 },
    sprint: { gift: 8913, effect: 'heal', amount: 100 },
    charge: { gift: 5585, effect: 'heal', amount: 300 },
    stampede: { gift: 7168, effect: 'heal', amount: 500 },
    pegasus: { gift: 11046, effect: 'heal', amount: 1000 },
    victory_lap: { gift: 6646, effect: 'winplus', anim: 'victory' },
  },
  customAnimations: {
    trot: { amount: 10 },
    gallop: { amount: 50 },
    sprint: { amount: 100 },
    charge: { amount: 300 },
    stampede: { amount: 500 },
  },
  iconKeys: {
    sprint: 'derby-sprint',
    stampede: 'derby-stampede',
  },
};
