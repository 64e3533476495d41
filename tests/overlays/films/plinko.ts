import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const image = 'art/gifts/rose.png';

export const scenes: readonly Scene[] = [
  {
    name: 'a rose drops a ball',
    query: { title: 'PRIZE DROP' },
    play: ({ say }) => say('onTiktokGift', gift({ image })),
    moments: [600, 900, 1500, 2400, 3500, 3950, 4100, 4500, 5200],
  },
  {
    name: 'nine buckets, gifts as balls, and six wait',
    query: { n: 9, ball: 'gift', per: 'gift' },
    play: ({ say }) => say('onTiktokGift', gift({ image, count: 7 })),
    moments: [900, 2400, 4600, 7600],
  },
];

export const thumb: Thumb = {
  query: { title: 'PRIZE DROP' },
  play: ({ say }) => say('onTiktokGift', gift({ profilePicture: 'art/gifts/lion.png' })),
  moment: 2110,
};
