/*
 * Declares damage from 5 to 100, heals from 1 to 150, a reset, and airlift, which has only a gift.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The likes and follow actions both heal here: 20 likes give 1 and a follow gives 3. Amounts stand
 * only in builtIn, as the customAnimations entries are empty. crowd in extraStickers is not an
 * action.
 */
export const actions: GameActions = {
  builtIn: {
    banana: { defaultGiftId: 5655, effect: 'damage', amount: 5 },
    reinforce: { defaultGiftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    blade: { defaultGiftId: 5853, effect: 'damage', amount: 15 },
    cannon: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    boulder: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    stampede: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    giant: { defaultGiftId: 11046, effect: 'reset' },
    airlift: { defaultGiftId: 6968 },
    legion: { defaultGiftId: 6842, effect: 'heal', amount: 150 },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    recruit: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    banana: {},
    reinforce: {},
    blade: {},
    cannon: {},
    boulder: {},
    stampede: {},
    giant: {},
    legion: {},
    cheer: {},
    recruit: {},
  },
  extraStickers: ['airlift', 'crowd'],
};
