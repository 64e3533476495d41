/*
 * Binds gifts, likes and follows to this game's actions, mixing sized damage and heals with a
 * reset and win count effects that carry no amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * extraStickers holds hide, which has no effect, the two win actions, and 'cottagejam', which
 * matches no action key.
 */
export const actions: GameActions = {
  builtIn: {
    hiccup: { defaultGiftId: 5655, effect: 'damage', amount: 1 },
    delivery: { defaultGiftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    fork: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    water: { defaultGiftId: 5879, effect: 'damage', amount: 10 },
    hotsauce: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    vacuum: { defaultGiftId: 7168, effect: 'damage', amount: 50 },
    doctor: { defaultGiftId: 11046, effect: 'reset' },
    hide: { defaultGiftId: 6968 },
    surgery: { defaultGiftId: 6090, effect: 'winminus' },
    movingday: { defaultGiftId: 6646, effect: 'winplus' },
    nail: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    helper: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 3 },
  },
  extraStickers: ['hide', 'surgery', 'movingday', 'cottagejam'],
};
