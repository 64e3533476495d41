/*
 * Declares heals and damage from 2 to 40, two trigger actions, a reset, and a blackout flagged as
 * hidden in the studio.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * freeze, the follow action, goes by the animationId shield, and STICKER_TABLE lists shield but
 * not freeze. flag, watcher and zap in extraStickers are not actions.
 */
export const actions: GameActions = {
  builtIn: {
    step: { defaultGiftId: 5655, effect: 'heal', amount: 2 },
    sprint: { defaultGiftId: 5487, effect: 'heal', amount: 5 },
    banana: { defaultGiftId: 5269, effect: 'damage', amount: 2 },
    shield: { defaultGiftId: 8913, effect: 'trigger' },
    pie: { defaultGiftId: 5853, effect: 'damage', amount: 10 },
    rocket: { defaultGiftId: 5585, effect: 'damage', amount: 40 },
    searchlight: { defaultGiftId: 11046, effect: 'reset' },
    blackout: { defaultGiftId: 6968, isHiddenInStudio: true },
    jetpack: { defaultGiftId: 5660, effect: 'heal', amount: 40 },
    freeze: { defaultTrigger: { type: 'follow' }, effect: 'trigger', animationId: 'shield' },
  },
  customAnimations: {
    step: { amount: 2 },
    sprint: { amount: 5 },
    banana: { amount: 2 },
    pie: { amount: 10 },
    rocket: { amount: 40 },
    jetpack: { amount: 40 },
  },
  extraStickers: ['shield', 'searchlight', 'blackout', 'flag', 'watcher', 'zap'],
};
