import type { GameActions } from '../gameActions.ts';

export const actions: GameActions = {
  builtIn: {
    welcome: { follow: true, effect: 'up', amount: 1 },
    ring: { giftId: 5655, effect: 'up', amount: 10 },
    heart: { giftId: 5487, effect: 'up', amount: 30 },
    treat: { giftId: 8913, effect: 'trigger' },
    bigdomino: { giftId: 5658, effect: 'up', amount: 60 },
    spiral: { giftId: 5879, effect: 'up', amount: 100 },
    pillow: { giftId: 5659, effect: 'trigger' },
    mosaic: { giftId: 5660, effect: 'up', amount: 250 },
    turbo: { giftId: 6007, effect: 'trigger' },
    bridge: { giftId: 6267, effect: 'up', amount: 500 },
    glove: { giftId: 5585, effect: 'down', amount: 200 },
    tower: { giftId: 7168, effect: 'up', amount: 1000 },
    strike: { giftId: 11046, effect: 'reset' },
    golden: { giftId: 6842, effect: 'trigger' },
  },
};
