import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    seagull: { giftId: 5655, effect: 'damage', amount: 1 },
    crane: { giftId: 8913, effect: 'heal', amount: 30, dynamicOptional: true },
    wrecking: { giftId: 5853, effect: 'damage', amount: 5 },
    tnt: { giftId: 5879, effect: 'damage', amount: 12 },
    lightning: { giftId: 5585, effect: 'damage', amount: 25 },
    tornado: { giftId: 7168, effect: 'damage', amount: 50 },
    demolition: { giftId: 11046, effect: 'reset' },
    brace: { giftId: 6968 },
    skyhook: { giftId: 6842, effect: 'heal', amount: 100 },
    teardown: { giftId: 6090, effect: 'winminus', animationId: 'tornado' },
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
