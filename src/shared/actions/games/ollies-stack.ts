/*
 * Declares the gift actions of one game: four sizes of damage, a reset and a heal.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Action keys and animation keys differ here, so animationId joins them: dmg25 goes with tnt. The
 * sticker of cupid is the file heal, an exception that STICKER_TABLE repeats.
 */
export const actions: GameActions = {
  builtIn: {
    dmg1: { defaultGiftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    dmg25: { defaultGiftId: 5853, effect: 'damage', amount: 25, animationId: 'tnt' },
    dmg75: { defaultGiftId: 5879, effect: 'damage', amount: 75, animationId: 'rocket' },
    dmg150: { defaultGiftId: 5585, effect: 'damage', amount: 150, animationId: 'meteor' },
    galaxy: { defaultGiftId: 11046, effect: 'reset', animationId: 'nuke' },
    heal: { defaultGiftId: 8913, effect: 'heal', animationId: 'cupid' },
  },
  customAnimations: {
    hammer: {},
    tnt: {},
    rocket: {},
    meteor: {},
    nuke: {},
    cupid: {},
  },
  stickerFiles: { cupid: 'heal' },
};
