/*
 * Binds gifts, likes and follows to this game's actions, where damage and heal share the same
 * three sizes: 2500, 10,000 and 50,000.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * welcome deals the same 2500 as snowball and borrows its animation and icon, yet keeps its own
 * sticker file. The five actions without an effect have no animation entry and appear in
 * extraStickers instead. Amounts are written twice, so a new snowcannon value must also go into
 * customAnimations.
 */
export const actions: GameActions = {
  builtIn: {
    snowball: { defaultGiftId: 5655, effect: 'damage', amount: 2500 },
    seal: { defaultGiftId: 8913, effect: 'heal', amount: 10_000 },
    snowcannon: { defaultGiftId: 5853, effect: 'damage', amount: 10_000 },
    fox: { defaultGiftId: 5879 },
    slushtruck: { defaultGiftId: 5585, effect: 'damage', amount: 50_000 },
    polishcrew: { defaultGiftId: 5660, effect: 'heal', amount: 50_000 },
    robots: { defaultGiftId: 7168 },
    blizzard: { defaultGiftId: 7122 },
    bigfreeze: { defaultGiftId: 11046, effect: 'reset' },
    snowcat: { defaultGiftId: 6090 },
    jetresurfacer: { defaultGiftId: 6646 },
    penguin: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 2500 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 2500, animationId: 'snowball' },
  },
  customAnimations: {
    snowball: { amount: 2500 },
    snowcannon: { amount: 10_000 },
    slushtruck: { amount: 50_000 },
    penguin: { amount: 2500 },
    seal: { amount: 10_000 },
    polishcrew: { amount: 50_000 },
    bigfreeze: {},
  },
  iconKeys: {
    snowcannon: 'cannon',
    slushtruck: 'dumptruck',
    bigfreeze: 'avalanche',
    welcome: 'snowball',
  },
  stickerFiles: { welcome: 'welcome' },
  extraStickers: ['robots', 'fox', 'blizzard', 'snowcat', 'jetresurfacer'],
};
