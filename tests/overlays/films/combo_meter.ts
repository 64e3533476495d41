import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const image = 'art/gifts/rose.png';

export const scenes: readonly Scene[] = [
  {
    name: 'a streak catches fire, and ends',
    query: { wg: 'ollies-stack', ka: 'tnt' },
    async play({ say, pass }) {
      for (const event of streak(4, { sender: 'lou' }).slice(0, -1)) await say('onTiktokGift', event);
      for (const event of streak(9, { image }).slice(0, -1)) await say('onTiktokGift', event);
      await pass(900);
      await say('onTiktokGift', gift({ giftType: 1, count: 10 }));
    },
    moments: [60, 160, 320, 700, 3100, 3400, 3900, 5800, 6200],
  },
  {
    name: 'a long streak of a long name beside another one',
    async play({ say }) {
      const sender = 'a_handle_of_twenty_four_';
      await say(
        'onTiktokGift',
        gift({ giftType: 1, count: 1234, coins: 99, sender, rawName: 'Birthday Doughnut Party' }),
      );
      await say('onTiktokGift', gift({ giftType: 1, count: 60, sender: 'لیلی' }));
    },
    moments: [100, 300, 900, 2500],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = { moment: 1500 };
