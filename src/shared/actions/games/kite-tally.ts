import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    pigeons: { gift: 5655, effect: 'damage', amount: 1 },
    alleyoop: { gift: 8913, effect: 'heal', amount: 8, dynamicOptional: true },
    flowerpot: { gift: 5853, effect: 'damage', amount: 3 },
    mascot: { gift: 5879, effect: 'damage', amount: 5 },
    dumpster: { gift: 5585, effect: 'damage', amount: 10 },
    scaffold: { gift: 7168, effect: 'damage', amount: 20 },
    piano: { gift: 11046, effect: 'reset' },
    movers: { gift: 6968 },
    buzzer: { gift: 6842, effect: 'heal', amount: 30 },
    cheer: { likes: 20, effect: 'heal', amount: 1 },
    heckler: { follow: true, effect: 'damage', amount: 1 },
  },
  customAnimations: {
    pigeons: {},
    alleyoop: {},
    flowerpot: {},
    mascot: {},
    dumpster: {},
    scaffold: {},
    piano: {},
    buzzer: {},
    cheer: {},
    heckler: {},
  },
};
