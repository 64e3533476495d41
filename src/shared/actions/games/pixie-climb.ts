import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    rainbow: { giftId: 5655, effect: 'up', amount: 1, dynamicOptional: true },
    kick: { giftId: 5269, effect: 'down', amount: 1, animationId: 'trollfoot' },
    eagle: { giftId: 8913, effect: 'up', amount: 10, dynamicOptional: true },
    dragon: { giftId: 5853, effect: 'down', amount: 10 },
    fairy: { giftId: 5660, effect: 'up', amount: 100, dynamicOptional: true },
    reaper: { giftId: 5585, effect: 'down', amount: 100 },
    lightning: { giftId: 5879, likes: 100, effect: 'down', amount: 10 },
    giant: { giftId: 11046, effect: 'reset', isNew: true },
    winminus: { giftId: 6090, effect: 'winminus', animationId: 'mimic' },
    winplus: { giftId: 6646, effect: 'winplus', animationId: 'spellbook' },
    catch: { giftId: 6968, isNew: true },
    cheer: { likes: 20, effect: 'up', amount: 1, animationId: 'rainbow', isNew: true },
    heckle: { follow: true, effect: 'down', amount: 1, animationId: 'trollfoot', isNew: true },
  },
  customAnimations: {
    rainbow: {},
    eagle: {},
    fairy: {},
    trollfoot: {},
    dragon: {},
    reaper: {},
    lightning: {},
    spellbook: {},
    mimic: {},
    giant: {},
  },
};
