import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'three viewers bid until the time is up',
    query: { secs: 12, wg: 'ollies-stack', act: 'tnt' },
    width: 420,
    height: 300,
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ sender: 'mia', coins: 20 }));
      await pass(700);
      for (const event of streak(6, { sender: 'a_handle_of_twenty_four', coins: 5 })) {
        await say('onTiktokGift', event);
      }
      await say('onTiktokGift', gift({ sender: 'لیلی', coins: 25 }));
    },
    moments: [150, 700, 4000, 11_400, 11_900, 14_000],
  },
];
