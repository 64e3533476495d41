/*
 * Binds gifts, likes and follows to this game's heal, damage, win and reset actions, along with
 * three gifts that carry no effect.
 */
import type { GameActions } from '../gameActions.ts';

/**
 * cheer takes its animation from carrier but its sticker from bubble, while heckle takes both from
 * honk. Each has an amount of 1, well below the 5 of the action it borrows from.
 */
export const actions: GameActions = {
  builtIn: {
    bubble: { defaultGiftId: 5655, effect: 'damage', amount: 1 },
    honk: { defaultGiftId: 5853, effect: 'damage', amount: 5 },
    mud: { defaultGiftId: 5879 },
    turbo: { defaultGiftId: 9947 },
    drones: { defaultGiftId: 5585, effect: 'damage', amount: 20 },
    carrier: { defaultGiftId: 8913, effect: 'heal', amount: 5 },
    blimp: { defaultGiftId: 5660, effect: 'heal', amount: 20 },
    jam: { defaultGiftId: 7168, effect: 'heal', amount: 60 },
    storm: { defaultGiftId: 11046, effect: 'reset' },
    fan: { defaultGiftId: 6968 },
    inspector: { defaultGiftId: 6090, effect: 'winminus' },
    trophy: { defaultGiftId: 6646, effect: 'winplus' },
    cheer: {
      defaultTrigger: { type: 'likes', threshold: 20 },
      effect: 'heal',
      amount: 1,
      animationId: 'carrier',
    },
    heckle: { defaultTrigger: { type: 'follow' }, effect: 'damage', amount: 1, animationId: 'honk' },
  },
  stickerFiles: { cheer: 'bubble', heckle: 'honk' },
};
