/*
 * Binds gifts and the follow event to upward steps of 1, 2, 4, 6, 12 and 30, alongside triggers
 * and win changes.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * None of the extra stickers is an action key, so renaming an action here leaves that list
 * untouched.
 */
export const actions: GameActions = {
  builtIn: {
    recruit: { defaultTrigger: { type: 'follow' }, effect: 'trigger' },
    pounce: { defaultGiftId: 5655, effect: 'up', amount: 1 },
    pack: { defaultGiftId: 5487, effect: 'up', amount: 2 },
    charge: { defaultGiftId: 8913, effect: 'up', amount: 4 },
    bigpaw: { defaultGiftId: 5658, effect: 'up', amount: 6 },
    fence: { defaultGiftId: 5879, effect: 'trigger' },
    stampede: { defaultGiftId: 5585, effect: 'up', amount: 12 },
    frenzy: { defaultGiftId: 6007, effect: 'trigger' },
    flip: { defaultGiftId: 6267, effect: 'trigger' },
    megashot: { defaultGiftId: 11046, effect: 'up', amount: 30 },
    thief: { defaultGiftId: 6090, effect: 'winminus' },
    trophy: { defaultGiftId: 6646, effect: 'winplus' },
  },
  customAnimations: null,
  extraStickers: ['join', 'nudge', 'zoomies', 'ball'],
};
