import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'a streak beats a record',
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ sender: 'mia', coins: 12, image: 'art/gifts/doughnut.png' }));
      await pass(3000);
      for (const event of streak(25, { sender: 'comet.watcher', image: 'art/gifts/rose.png' }))
        await say('onTiktokGift', event);
    },
    moments: [80, 200, 420, 700, 3000],
  },
];

export const thumb: Thumb = {
  play: ({ say }) =>
    say(
      'onTiktokGift',
      gift({ sender: 'your_top_fan', coins: 29_999, rawName: 'Lion', image: 'art/gifts/lion.png' }),
    ),
  moment: 1500,
};
