/*
 * Binds gifts, likes and follows to this game's actions, with damage and heals of 2500, 10,000 and
 * 50,000 plus five actions without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Those five are listed in extraStickers and have no animation entry. welcome borrows the seed
 * animation at the same 2500 but keeps its own sticker file. Amounts in customAnimations must be
 * kept equal to builtIn.
 */
export const actions: GameActions = {
  builtIn: {
    seed: { defaultGiftId: 5655, effect: 'damage', amount: 2500 },
    goat: { defaultGiftId: 8913, effect: 'heal', amount: 10_000 },
    sprinkler: { defaultGiftId: 5853, effect: 'damage', amount: 10_000 },
    goose: { defaultGiftId: 5879 },
    fertilizer: { defaultGiftId: 5585, effect: 'damage', amount: 50_000 },
    crew: { defaultGiftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { defaultGiftId: 7168 },
    storm: { defaultGiftId: 7122 },
    overgrowth: { defaultGiftId: 11046, effect: 'reset' },
    inspector: { defaultGiftId: 6090 },
    bigmow: { defaultGiftId: 6646 },
    rabbit: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 2500 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 2500, animationId: 'seed' },
  },
  customAnimations: {
    seed: { amount: 2500 },
    sprinkler: { amount: 10_000 },
    fertilizer: { amount: 50_000 },
    rabbit: { amount: 2500 },
    goat: { amount: 10_000 },
    crew: { amount: 50_000 },
    overgrowth: {},
  },
  stickerFiles: { welcome: 'welcome' },
  extraStickers: ['robots', 'goose', 'storm', 'inspector', 'bigmow'],
};
