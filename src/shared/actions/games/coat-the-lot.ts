/*
 * Binds gifts, likes and follows to this game's actions; half of them damage, heal or reset, and
 * the other half carry no effect here.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The eight actions without an effect are the same eight as in extraStickers. The rest have a
 * customAnimations entry with a repeated amount, apart from washout, which has no amount, and
 * welcome, which has an icon key but neither an animation entry nor an animationId.
 */
export const actions: GameActions = {
  builtIn: {
    mud: { defaultGiftId: 5655, effect: 'damage', amount: 500 },
    balloon: { defaultGiftId: 8913, effect: 'heal', amount: 2000 },
    sprinkler: { defaultGiftId: 5853, effect: 'damage', amount: 2000 },
    mystery: { defaultGiftId: 5658 },
    squirrel: { defaultGiftId: 5879 },
    bigbrush: { defaultGiftId: 9947 },
    graffiti: { defaultGiftId: 5585, effect: 'damage', amount: 10_000 },
    crew: { defaultGiftId: 5660, effect: 'heal', amount: 10_000 },
    bonk: { defaultGiftId: 6007 },
    painters: { defaultGiftId: 7168 },
    gum: { defaultGiftId: 7122 },
    washout: { defaultGiftId: 11046, effect: 'reset' },
    inspector: { defaultGiftId: 6090 },
    duster: { defaultGiftId: 6646 },
    touchup: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 500 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 500 },
  },
  customAnimations: {
    mud: { amount: 500 },
    sprinkler: { amount: 2000 },
    graffiti: { amount: 10_000 },
    touchup: { amount: 500 },
    balloon: { amount: 2000 },
    crew: { amount: 10_000 },
    washout: {},
  },
  iconKeys: {
    welcome: 'coat-welcome',
    crew: 'coat-crew',
  },
  extraStickers: ['painters', 'squirrel', 'mystery', 'bigbrush', 'bonk', 'gum', 'inspector', 'duster'],
};
