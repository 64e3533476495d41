import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    seagull: { gift: 5655, effect: 'damage', amount: 1 },
    crane: { gift: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    wrecking: { gift: 5853, effect: 'damage', amount: 5 },
    tnt: { gift: 5879, effect: 'damage', amount: 12 },
    lightning: { gift: 5585, effect: 'damage', amount: 25 },
    tornado: { gift: 7168, effect: 'damage', amount: 50 },
    demolition: { gift: 11046, effect: 'reset' },
    brace: { gift: 6968 },
    skyhook: { gift: 6842, effect: 'heal', amount: 100 },
    teardown: { gift: 6090, effect: 'winminus', anim: 'tornado' },
    rivet: { likes: 20, effect: 'heal', amount: 1 },
    bricklayer: { follow: true, effect: 'heal', amount: 2 },
  },
  customAnimations: {
    seagull: { amount: 1 },
    crane: { amount: 30 },
    wrecking: { amount: 5 },
    tnt: { amount: 12 },
    lightning: { amount: 25 },
    tornado: { amount: 50 },
    demolition: {},
    skyhook: { amount: 100 },
    rivet: { amount: 1 },
    bricklayer: { amount: 2 },
  },
};
