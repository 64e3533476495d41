/*
 * Declares damage and heals in sizes of 100, 400 and 2000, a reset, and actions without an effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * welcome shares the toss animation and its 100 damage, yet keeps a sticker file of its own
 * through stickerFiles. The icon keys take a tack- prefix, while plain keys such as toss and truck
 * also occur in other games. The six extraStickers are the six actions without an effect.
 */
export const actions: GameActions = {
  builtIn: {
    toss: { defaultGiftId: 5655, effect: 'damage', amount: 100 },
    beaver: { defaultGiftId: 8913, effect: 'heal', amount: 400 },
    nailgun: { defaultGiftId: 5853, effect: 'damage', amount: 400 },
    gull: { defaultGiftId: 5879 },
    truck: { defaultGiftId: 5585, effect: 'damage', amount: 2000 },
    crew: { defaultGiftId: 5660, effect: 'heal', amount: 2000 },
    randtool: { defaultGiftId: 5658 },
    bots: { defaultGiftId: 7168 },
    storm: { defaultGiftId: 7122 },
    bigpop: { defaultGiftId: 11046, effect: 'reset' },
    inspector: { defaultGiftId: 6090 },
    bigroll: { defaultGiftId: 6646 },
    woodpecker: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 100 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 100, animationId: 'toss' },
  },
  customAnimations: {
    toss: { amount: 100 },
    nailgun: { amount: 400 },
    truck: { amount: 2000 },
    woodpecker: { amount: 100 },
    beaver: { amount: 400 },
    crew: { amount: 2000 },
    bigpop: {},
  },
  iconKeys: {
    toss: 'tack-toss',
    truck: 'tack-truck',
    crew: 'tack-crew',
  },
  stickerFiles: { welcome: 'welcome' },
  extraStickers: ['bots', 'gull', 'randtool', 'storm', 'inspector', 'bigroll'],
};
