import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const like = { sender: 'mia', count: 15, totalLikeCount: 0 };

export const scenes: readonly Scene[] = [
  {
    name: 'roses, doughnuts, hearts and a lion, until they go',
    query: { likes: 'on' },
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ count: 20, image: 'art/gifts/rose.png' }));
      await say('onTiktokLike', like);
      await say('onTiktokGift', gift({ count: 6, coins: 30, image: 'art/gifts/doughnut.png' }));
      await pass(800);
      const sender = 'the_best_viewer_of_them_all';
      const image = 'art/gifts/lion.png';
      await say('onTiktokGift', gift({ coins: 29_999, rawName: 'Lion', sender, image }));
    },
    moments: [100, 400, 800, 1300, 3000, 10_200, 10_600, 11_500],
  },
  {
    name: 'a flat frame, and gifts without pictures',
    width: 1280,
    height: 360,
    play: ({ say }) => say('onTiktokGift', gift({ count: 20, coins: 500, sender: 'lou' })),
    moments: [500, 2500],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = {
  async play({ say, pass }) {
    await pass(1500);
    await say('onTiktokGift', gift({ count: 7, image: 'art/gifts/rose.png' }));
    await say('onTiktokGift', gift({ count: 4, coins: 30, image: 'art/gifts/doughnut.png' }));
  },
  moment: 650,
};
