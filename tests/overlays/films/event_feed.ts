import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'a streak counts on while others arrive',
    query: { likes: 'on' },
    async play({ say, pass }) {
      const follow = (sender: string) => say('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
      await follow('mia');
      for (const event of streak(25, { image: 'art/gifts/rose.png' }).slice(0, -1))
        await say('onTiktokGift', event);
      await say('onTiktokLike', { sender: 'lou', count: 15, totalLikeCount: 0 });
      await say('onTiktokGift', gift({ sender: 'لیلی', coins: 99, image: 'art/gifts/lion.png' }));
      await pass(2000);
      await follow('a_handle_of_twenty_four_');
      await follow('kim');
    },
    moments: [60, 200, 400, 700, 3000],
  },
];
