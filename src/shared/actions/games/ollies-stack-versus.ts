/*
 * Binds sixteen gifts to eight actions that each come as an _a and _b pair, with both halves
 * sharing effect, amount and animation while their gifts differ.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * customAnimations and stickerFiles use animation ids, so one 'cupid' entry covers heal_a and
 * heal_b and maps to the 'heal' file. steal gives a path with its own folder, unlike the plain
 * name used for cupid. The save pair has no effect or animationId, is hidden in the studio, and
 * has null sticker files under its own keys.
 */
export const actions: GameActions = {
  builtIn: {
    heal_a: { defaultGiftId: 8913, effect: 'heal', amount: 10, animationId: 'cupid' },
    heal_b: { defaultGiftId: 5487, effect: 'heal', amount: 10, animationId: 'cupid' },
    hammer_a: { defaultGiftId: 5655, effect: 'damage', amount: 1, animationId: 'hammer' },
    hammer_b: { defaultGiftId: 5269, effect: 'damage', amount: 1, animationId: 'hammer' },
    tnt_a: { defaultGiftId: 5879, effect: 'damage', amount: 12, animationId: 'tnt' },
    tnt_b: { defaultGiftId: 5658, effect: 'damage', amount: 12, animationId: 'tnt' },
    rocket_a: { defaultGiftId: 5659, effect: 'damage', amount: 30, animationId: 'rocket' },
    rocket_b: { defaultGiftId: 5585, effect: 'damage', amount: 30, animationId: 'rocket' },
    meteor_a: { defaultGiftId: 6267, effect: 'damage', amount: 75, animationId: 'meteor' },
    meteor_b: { defaultGiftId: 6007, effect: 'damage', amount: 75, animationId: 'meteor' },
    steal_a: { defaultGiftId: 7168, effect: 'steal', amount: 40, animationId: 'steal', isNew: true },
    steal_b: { defaultGiftId: 7122, effect: 'steal', amount: 40, animationId: 'steal', isNew: true },
    nuke_a: { defaultGiftId: 11046, effect: 'reset', animationId: 'nuke' },
    nuke_b: { defaultGiftId: 5587, effect: 'reset', animationId: 'nuke' },
    save_a: { defaultGiftId: 6968, isNew: true, isHiddenInStudio: true },
    save_b: { defaultGiftId: 7264, isNew: true, isHiddenInStudio: true },
  },
  customAnimations: {
    cupid: {},
    hammer: {},
    tnt: {},
    rocket: {},
    meteor: {},
    steal: {},
    nuke: {},
  },
  stickerFolder: 'ollies-stack',
  stickerFiles: { steal: 'ollies-stack-versus/steal', cupid: 'heal', save_a: null, save_b: null },
};
