import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    pigeons: { giftId: 5655, effect: 'damage', amount: 1 },
    alleyoop: { giftId: 8913, effect: 'heal', amount: 8, dynamicOptional: true },
    flowerpot: { giftId: 5853, effect: 'damage', amount: 3 },
    mascot: { giftId: 5879, effect: 'damage', amount: 5 },
    dumpster: { giftId: 5585, effect: 'damage', amount: 10 },
    scaffold: { giftId: 7168, effect: 'damage', amount: 20 },
    piano: { giftId: 11046, effect: 'reset' },
    movers: { giftId: 6968 },
    buzzer: { giftId: 6842, effect: 'heal', amount: 30 },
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
