import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const image = 'art/gifts/rose.png';

export const scenes: readonly Scene[] = [
  {
    name: 'a rose pulls the lever',
    query: { title: 'LUCKY SPIN' },
    play: ({ say }) => say('onTiktokGift', gift({ image })),
    moments: [700, 900, 1080, 1400, 2200, 3600, 4900, 5300, 8200],
  },
  {
    name: 'the jackpot',
    query: { w6: 1, w1: 0, w2: 0, w3: 2, w4: 0, w5: 0, t6: 'VIP for a week' },
    play: ({ say }) => say('onTiktokGift', gift({ image, msgId: 'jackpot' })),
    moments: [300, 4000, 4900, 5300, 5700, 6100, 6700],
  },
];

export const thumb: Thumb = { query: { title: 'LUCKY SPIN' } };
