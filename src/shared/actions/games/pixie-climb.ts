import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    rainbow: { gift: 5655, effect: 'up', amount: 1, dynamicOptional: true },
    kick: { gift: 5269, effect: 'down', amount: 1, anim: 'trollfoot' },
    eagle: { gift: 8913, effect: 'up', amount: 10, dynamicOptional: true },
    dragon: { gift: 5853, effect: 'down', amount: 10 },
    fairy: { gift: 5660, effect: 'up', amount: 100, dynamicOptional: true },
    reaper: { gift: 5585, effect: 'down', amount: 100 },
    lightning: { gift: 5879, likes: 100, effect: 'down', amount: 10 },
    giant: { gift: 11046, effect: 'reset', isNew: true },
    winminus: { gift: 6090, effect: 'winminus', anim: 'mimic' },
    winplus: { gift: 6646, effect: 'winplus', anim: 'spellbook' },
    catch: { gift: 6968, isNew: true },
    cheer: { likes: 20, effect: 'up', amount: 1, anim: 'rainbow', isNew: true },
    heckle: { follow: true, effect: 'down', amount: 1, anim: 'trollfoot', isNew: true },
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
