/*
 * Binds gifts, likes and follows to this game's damage, heal and reset actions, and lists the
 * animations and stickers that go with them.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * jelly goes through two names: its animationId is 'jellyfish', which is the customAnimations key,
 * and stickerFiles maps that back to 'jelly'. bitefree has no effect or animation entry, just an
 * extra sticker.
 */
export const actions: GameActions = {
  builtIn: {
    jelly: { defaultGiftId: 5655, effect: 'damage', amount: 5, animationId: 'jellyfish' },
    feast: { defaultGiftId: 8913, effect: 'heal', amount: 40, dynamicOptional: true },
    eel: { defaultGiftId: 5853, effect: 'damage', amount: 15 },
    anchor: { defaultGiftId: 5879, effect: 'damage', amount: 30 },
    torpedo: { defaultGiftId: 5585, effect: 'damage', amount: 60 },
    orca: { defaultGiftId: 7168, effect: 'damage', amount: 100 },
    kraken: { defaultGiftId: 11046, effect: 'reset' },
    bitefree: { defaultGiftId: 6968 },
    frenzy: { defaultGiftId: 6842, effect: 'heal', amount: 150 },
    krill: { defaultTrigger: { type: 'likes', threshold: 20 }, effect: 'heal', amount: 1 },
    snack: { defaultTrigger: { type: 'follow' }, effect: 'heal', amount: 3 },
  },
  customAnimations: {
    jellyfish: {},
    feast: {},
    eel: {},
    anchor: {},
    torpedo: {},
    orca: {},
    kraken: {},
    frenzy: {},
    krill: {},
    snack: {},
  },
  stickerFiles: { jellyfish: 'jelly' },
  extraStickers: ['bitefree', 'shark'],
};
