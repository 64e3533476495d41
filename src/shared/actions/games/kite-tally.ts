/*
 * Binds gifts, likes and follows to this game's actions, with damage rising 1, 3, 5, 10, 20 and
 * heals of 1, 8 and 30.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * movers has no effect, so it is the one action without an animation entry and gets an extra
 * sticker instead. cheer and heckler balance each other at 1.
 */
export const actions: GameActions = {
  builtIn: {
    pigeons: { defaultGiftId: 5655, effect: 'damage', amount: 1 },
    alleyoop: { defaultGiftId: 8913, effect: 'heal', amount: 8, dynamicOptional: true },
    flowerpot: { defaultGiftId: 5853, effect: 'damage', amount: 3 },
    mascot: { defaultGiftId: 5879, effect: 'damage', amount: 5 },
    dumpster: { defaultGiftId: 5585, effect: 'damage', amount: 10 },
    scaffold: { defaultGiftId: 7168, effect: 'damage', amount: 20 },
    piano: { defaultGiftId: 11046, effect: 'reset' },
    movers: { defaultGiftId: 6968 },
    buzzer: { defaultGiftId: 6842, effect: 'heal', amount: 30 },
    cheer: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    heckler: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    pigeons: {},
    alleyoop: {},
    flowerpot: {},
    mascot: {},
    dumpster: {},
    scaffold: {},
    piano: {},
    buzzer: {},
    cheer: {},
    heckler: {},
  },
  extraStickers: ['movers', 'kitetally'],
};
