import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    skipline: { gift: 5655, effect: 'trigger' },
    welcome: { follow: true, effect: 'trigger' },
    scene: { gift: 5487, effect: 'trigger' },
    giant: { gift: 8913, effect: 'trigger' },
    supergiant: { gift: 5879, effect: 'trigger' },
    float: { gift: 5659, effect: 'trigger' },
    rerate: { gift: 5660, effect: 'trigger' },
    vip: { gift: 6007, effect: 'trigger' },
    encore: { gift: 6267, effect: 'trigger' },
    powercut: { gift: 11046, effect: 'reset' },
    generator: { gift: 6968, effect: 'trigger', studioHidden: true },
    headliner: { gift: 6842, effect: 'trigger' },
  },
};
