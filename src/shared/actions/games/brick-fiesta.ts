import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    skipline: { giftId: 5655, effect: 'trigger' },
    welcome: { follow: true, effect: 'trigger' },
    scene: { giftId: 5487, effect: 'trigger' },
    giant: { giftId: 8913, effect: 'trigger' },
    supergiant: { giftId: 5879, effect: 'trigger' },
    float: { giftId: 5659, effect: 'trigger' },
    rerate: { giftId: 5660, effect: 'trigger' },
    vip: { giftId: 6007, effect: 'trigger' },
    encore: { giftId: 6267, effect: 'trigger' },
    powercut: { giftId: 11046, effect: 'reset' },
    generator: { giftId: 6968, effect: 'trigger', isHiddenInStudio: true },
    headliner: { giftId: 6842, effect: 'trigger' },
  },
};
