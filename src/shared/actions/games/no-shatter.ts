/*
 * Binds gifts, likes and follows to this game's actions, with damage in steps from 1 to 25,
 * smaller and larger heals, win changes and a reset.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * The fifteen actions are split without overlap: nine have a customAnimations entry and the other
 * six are in extraStickers, next to 'egg', which has no action. Amounts there repeat builtIn, so
 * gull must read 12 in both. The likes threshold is 25.
 */
export const actions: GameActions = {
  builtIn: {
    tap: { defaultGiftId: 5655, effect: 'damage', amount: 1 },
    crack: { defaultGiftId: 5487, effect: 'damage', amount: 2 },
    spare: { defaultGiftId: 8913, effect: 'heal', amount: 1 },
    hawk: { defaultGiftId: 9101, effect: 'damage', amount: 5 },
    gust: { defaultGiftId: 5658, effect: 'damage', amount: 8 },
    gull: { defaultGiftId: 5853, effect: 'damage', amount: 12 },
    net: { defaultGiftId: 6968, effect: 'trigger' },
    bell: { defaultGiftId: 5585, effect: 'damage', amount: 25 },
    golden: { defaultGiftId: 5660, effect: 'heal', amount: 3 },
    glazier: { defaultGiftId: 5659, effect: 'heal', amount: 25 },
    quake: { defaultGiftId: 6090, effect: 'winminus' },
    tornado: { defaultGiftId: 11046, effect: 'reset' },
    goose: { defaultGiftId: 6646, effect: 'winplus' },
    cheer: { defaultTrigger: { type: 'likes', threshold: 25 }, effect: 'heal', amount: 1 },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 1 },
  },
  customAnimations: {
    tap: { amount: 1 },
    crack: { amount: 2 },
    hawk: { amount: 5 },
    gust: { amount: 8 },
    gull: { amount: 12 },
    bell: { amount: 25 },
    glazier: { amount: 25 },
    quake: {},
    cheer: { amount: 1 },
  },
  extraStickers: ['spare', 'net', 'golden', 'tornado', 'goose', 'welcome', 'egg'],
};
