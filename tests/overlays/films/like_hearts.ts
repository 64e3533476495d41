import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const like = (count: number, totalLikeCount = 0) => ({ sender: 'mia', count, totalLikeCount });

export const scenes: readonly Scene[] = [
  {
    name: 'a storm of likes, then 400 at once, with the counter',
    query: { count: 'on' },
    async play({ say, pass }) {
      for (let i = 0; i < 30; i++) {
        await say('onTiktokLike', like(15, 9000 + 15 * i));
        await pass(100);
      }
      await say('onTiktokLike', like(400, 12_345));
    },
    moments: [60, 200, 500, 1000, 2000, 5000],
  },
  {
    name: 'a fan all round',
    query: { origin: 'center', count: 'on' },
    play: ({ say }) => say('onTiktokLike', like(400)),
    moments: [60, 200, 500, 1000, 2000],
    backdrop: '#fff',
  },
  {
    name: 'gifts rise with them',
    query: { origin: 'bottom-left', gifts: 'on' },
    async play({ say }) {
      await say('onTiktokLike', like(15));
      await say('onTiktokGift', gift({ count: 10, image: 'art/gifts/rose.png' }));
    },
    moments: [300, 1000, 2000],
    backdrop: '#000',
  },
];

export const thumb: Thumb = { query: { count: 'on' }, moment: 4500 };
