import type { Situation } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';

export const situations: readonly Situation[] = [
  {
    name: 'a clownfish falls in and grows into a shark',
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 5 }));
      await sendEvent('onTiktokGift', gift({ sender: 'lou', coins: 210 }));
      await advanceTime(2500);
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 998 }));
      await sendEvent('onTiktokGift', gift({ sender: '<b>kim</b> 🦄', coins: 40 }));
    },
    timesMs: [60, 250, 450, 700, 1000, 1600, 3000],
  },
  {
    name: 'the great wave',
    query: { frame: 1, title: 'Mias Lagoon', color: '#7be08a' },
    async playEvents({ sendEvent, advanceTime }) {
      await advanceTime(2000);
      await sendEvent('onTiktokGift', gift({ sender: 'the_best_viewer_of_them_all', coins: 5000 }));
    },
    timesMs: [100, 300, 500, 800, 1200, 2500],
    backdrop: '#fff',
  },
];

/** Before everybody swims off */
export const thumb: Thumbnail = { timeMs: 50 };
