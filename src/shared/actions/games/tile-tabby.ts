import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    welcome: { follow: true, effect: 'up', amount: 1 },
    ring: { gift: 5655, effect: 'up', amount: 10 },
    heart: { gift: 5487, effect: 'up', amount: 30 },
    treat: { gift: 8913, effect: 'trigger' },
    bigdomino: { gift: 5658, effect: 'up', amount: 60 },
    spiral: { gift: 5879, effect: 'up', amount: 100 },
    pillow: { gift: 5659, effect: 'trigger' },
    mosaic: { gift: 5660, effect: 'up', amount: 250 },
    turbo: { gift: 6007, effect: 'trigger' },
    bridge: { gift: 6267, effect: 'up', amount: 500 },
    glove: { gift: 5585, effect: 'down', amount: 200 },
    tower: { gift: 7168, effect: 'up', amount: 1000 },
    strike: { gift: 11046, effect: 'reset' },
    golden: { gift: 6842, effect: 'trigger' },
  },
};
