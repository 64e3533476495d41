/*
 * Declares damage and heals in sizes of 2500, 10,000 and 50,000, a reset, and actions without an
 * effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Amounts are written again in customAnimations, so raising cannon in one place alone leaves the
 * two unequal. welcome matches snowball in damage and animation but has its own sticker file. The
 * underscores are only digit separators: 10_000 equals 10000.
 */
export const actions: GameActions = {
  builtIn: {
    snowball: { defaultGiftId: 5655, effect: 'damage', amount: 2500 },
    reindeer: { defaultGiftId: 8913, effect: 'heal', amount: 10_000 },
    cannon: { defaultGiftId: 5853, effect: 'damage', amount: 10_000 },
    pup: { defaultGiftId: 5879 },
    dumptruck: { defaultGiftId: 5585, effect: 'damage', amount: 50_000 },
    plowcrew: { defaultGiftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { defaultGiftId: 7168 },
    blizzard: { defaultGiftId: 7122 },
    avalanche: { defaultGiftId: 11046, effect: 'reset' },
    townplow: { defaultGiftId: 6090 },
    jetblower: { defaultGiftId: 6646 },
    penguin: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 2500 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 2500, animationId: 'snowball' },
  },
  customAnimations: {
    snowball: { amount: 2500 },
    cannon: { amount: 10_000 },
    dumptruck: { amount: 50_000 },
    penguin: { amount: 2500 },
    reindeer: { amount: 10_000 },
    plowcrew: { amount: 50_000 },
    avalanche: {},
  },
  stickerFiles: { welcome: 'welcome' },
  extraStickers: ['robots', 'pup', 'blizzard', 'townplow', 'jetblower'],
};
