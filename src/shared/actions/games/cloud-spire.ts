/*
 * Binds gifts, likes and follows to this game's actions, with damage rising 1, 5, 12, 25, 50
 * before the full reset.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * teardown has a winminus effect but borrows the tornado animation, so renaming tornado means
 * updating its animationId too. brace has no effect and is listed in extraStickers.
 */
export const actions: GameActions = {
  builtIn: {
    seagull: { defaultGiftId: 5655, effect: 'damage', amount: 1 },
    crane: { defaultGiftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    wrecking: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    tnt: { defaultGiftId: 5879, effect: 'damage', amount: 12 },
    lightning: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    tornado: { defaultGiftId: 7168, effect: 'damage', amount: 50 },
    demolition: { defaultGiftId: 11046, effect: 'reset' },
    brace: { defaultGiftId: 6968 },
    skyhook: { defaultGiftId: 6842, effect: 'heal', amount: 100 },
    teardown: { defaultGiftId: 6090, effect: 'winminus', animationId: 'tornado' },
    rivet: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    bricklayer: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 2 },
  },
  extraStickers: ['brace', 'cloudspire'],
};
