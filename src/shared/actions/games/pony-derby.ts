/*
 * Maps gifts to six heals that rise from 10 to 1000, and to one action with the winplus effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Amounts in customAnimations repeat those in builtIn, so change both together: gallop is 50 in
 * each. pegasus has no entry there. victory_lap appears in extraStickers and STICKER_TABLE under
 * its animationId, victory.
 */
export const actions: GameActions = {
  builtIn: {
    trot: { defaultGiftId: 5655, effect: 'heal', amount: 10 },
    gallop: { defaultGiftId: 5487, effect: 'heal', amount: 50 },
    sprint: { defaultGiftId: 8913, effect: 'heal', amount: 100 },
    charge: { defaultGiftId: 5585, effect: 'heal', amount: 300 },
    stampede: { defaultGiftId: 7168, effect: 'heal', amount: 500 },
    pegasus: { defaultGiftId: 11046, effect: 'heal', amount: 1000 },
    victory_lap: { defaultGiftId: 6646, effect: 'winplus', animationId: 'victory' },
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
  extraStickers: ['pegasus', 'victory'],
};
