/*
 * Binds ten gifts to this game's actions, five of them plain triggers and five that heal or damage
 * by a fixed amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Heals climb 1, 3, 10, 30; storm's damage of 3 equals one jet.
 */
export const actions: GameActions = {
  builtIn: {
    letter: { defaultGiftId: 5655, effect: 'trigger' },
    time: { defaultGiftId: 5269, effect: 'trigger' },
    region: { defaultGiftId: 5487, effect: 'trigger' },
    skip: { defaultGiftId: 8913, effect: 'trigger' },
    tailwind: { defaultGiftId: 5879, effect: 'heal', amount: 1 },
    storm: { defaultGiftId: 5585, effect: 'damage', amount: 3 },
    rescue: { defaultGiftId: 6968, effect: 'trigger' },
    jet: { defaultGiftId: 5660, effect: 'heal', amount: 3 },
    supersonic: { defaultGiftId: 7168, effect: 'heal', amount: 10 },
    worldtour: { defaultGiftId: 11046, effect: 'heal', amount: 30 },
  },
};
