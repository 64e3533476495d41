/*
 * Declares moves up from 1 to 1000, one move down, a reset, and triggers without an amount.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * Entries aren't grouped by effect: glove goes down 200 between bridge, up 500, and tower, up
 * 1000. Keys and order equal this game's list in STICKER_TABLE, so rename a key in both places.
 */
export const actions: GameActions = {
  builtIn: {
    welcome: { defaultTrigger: { type: 'follow' }, effect: 'up', amount: 1 },
    ring: { defaultGiftId: 5655, effect: 'up', amount: 10 },
    heart: { defaultGiftId: 5487, effect: 'up', amount: 30 },
    treat: { defaultGiftId: 8913, effect: 'trigger' },
    bigdomino: { defaultGiftId: 5658, effect: 'up', amount: 60 },
    spiral: { defaultGiftId: 5879, effect: 'up', amount: 100 },
    pillow: { defaultGiftId: 5659, effect: 'trigger' },
    mosaic: { defaultGiftId: 5660, effect: 'up', amount: 250 },
    turbo: { defaultGiftId: 6007, effect: 'trigger' },
    bridge: { defaultGiftId: 6267, effect: 'up', amount: 500 },
    glove: { defaultGiftId: 5585, effect: 'down', amount: 200 },
    tower: { defaultGiftId: 7168, effect: 'up', amount: 1000 },
    strike: { defaultGiftId: 11046, effect: 'reset' },
    golden: { defaultGiftId: 6842, effect: 'trigger' },
  },
  customAnimations: null,
};
