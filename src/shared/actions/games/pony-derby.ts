import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    trot: { giftId: 5655, effect: 'heal', amount: 10 },
    gallop: { giftId: 5487, effect: 'heal', amount: 50 },
    sprint: { giftId: 8913, effect: 'heal', amount: 100 },
    charge: { giftId: 5585, effect: 'heal', amount: 300 },
    stampede: { giftId: 7168, effect: 'heal', amount: 500 },
    pegasus: { giftId: 11046, effect: 'heal', amount: 1000 },
    victory_lap: { giftId: 6646, effect: 'winplus', animationId: 'victory' },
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
