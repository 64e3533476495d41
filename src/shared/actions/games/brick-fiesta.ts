/*
 * Binds eleven gifts and the follow event to this game's actions, nearly all plain triggers that
 * carry no amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * powercut is the one entry with a reset effect. generator keeps its gift although it is hidden in
 * the studio. The three extra stickers match no action key.
 */
export const actions: GameActions = {
  builtIn: {
    skipline: { defaultGiftId: 5655, effect: 'trigger' },
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'trigger' },
    scene: { defaultGiftId: 5487, effect: 'trigger' },
    giant: { defaultGiftId: 8913, effect: 'trigger' },
    supergiant: { defaultGiftId: 5879, effect: 'trigger' },
    float: { defaultGiftId: 5659, effect: 'trigger' },
    rerate: { defaultGiftId: 5660, effect: 'trigger' },
    vip: { defaultGiftId: 6007, effect: 'trigger' },
    encore: { defaultGiftId: 6267, effect: 'trigger' },
    powercut: { defaultGiftId: 11046, effect: 'reset' },
    generator: { defaultGiftId: 6968, effect: 'trigger', isHiddenInStudio: true },
    headliner: { defaultGiftId: 6842, effect: 'trigger' },
  },
  customAnimations: null,
  extraStickers: ['crown', 'dancer', 'discoball'],
};
