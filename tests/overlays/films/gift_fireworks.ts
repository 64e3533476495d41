import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const lion = { giftId: 6369, rawName: 'Lion', coins: 29_999, image: 'art/gifts/lion.png' };

export const scenes: readonly Scene[] = [
  {
    name: 'a lion',
    play: ({ say }) => say('onTiktokGift', gift({ ...lion, sender: 'mia_plays' })),
    moments: [500, 1100, 1500, 1600, 1700, 1900, 2200, 2700, 3500],
  },
  {
    name: 'six doughnuts and four roses at once',
    async play({ say }) {
      const image = 'art/gifts/doughnut.png';
      await say('onTiktokGift', gift({ count: 6, coins: 30, rawName: 'Doughnut', image }));
      await say('onTiktokGift', gift({ count: 4, image: 'art/gifts/rose.png', sender: 'lou' }));
    },
    moments: [300, 800, 1200, 1500, 1800, 2200, 2800, 4000],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = {
  // Without the rockets that fly on Studio's canvas
  query: { frame: 0, label: -1 },
  play: ({ say }) => say('onTiktokGift', gift(lion)),
  moment: 1750,
};
