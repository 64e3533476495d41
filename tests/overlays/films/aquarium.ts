import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'a clownfish falls in and grows into a shark',
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ sender: 'mia', coins: 5 }));
      await say('onTiktokGift', gift({ sender: 'lou', coins: 210 }));
      await pass(2500);
      await say('onTiktokGift', gift({ sender: 'mia', coins: 998 }));
      await say('onTiktokGift', gift({ sender: '<b>kim</b> 🦄', coins: 40 }));
    },
    moments: [60, 250, 450, 700, 1000, 1600, 3000],
  },
  {
    name: 'the great wave',
    query: { frame: 1, title: 'Mias Lagoon', color: '#7be08a' },
    async play({ say, pass }) {
      await pass(2000);
      await say('onTiktokGift', gift({ sender: 'the_best_viewer_of_them_all', coins: 5000 }));
    },
    moments: [100, 300, 500, 800, 1200, 2500],
    backdrop: '#fff',
  },
];

/** Before everybody swims off */
export const thumb: Thumb = { moment: 50 };
