/*
 * Fills a tank with animals through gifts of very different sizes, and captures how they arrive
 * and grow. The thumbnail needs no gifts.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a clownfish falls in and grows into a shark',
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 5 }));
      await sendEvent('onTiktokGift', gift({ sender: 'lou', coins: 210 }));
      await advanceTime(2500);
      // The sender must be the same as in the first gift, because this one makes the existing fish
      // grow: 5 + 998 = 1003 coins.
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 998 }));
      // Markup and an emoji in the name show whether the widget displays names as plain text.
      await sendEvent('onTiktokGift', gift({ sender: '<b>kim</b> 🦄', coins: 40 }));
    },
    screenshotTimesMs: [60, 250, 450, 700, 1000, 1600, 3000],
  },
  {
    name: 'a very large gift sends a wave through the tank',
    query: { frame: 1, title: 'Mias Lagoon', color: '#7be08a' },
    async playEvents({ sendEvent, advanceTime }) {
      await advanceTime(2000);
      await sendEvent('onTiktokGift', gift({ sender: 'the_best_viewer_of_them_all', coins: 5000 }));
    },
    screenshotTimesMs: [100, 300, 500, 800, 1200, 2500],
    backdrop: '#fff',
  },
];

/** The picture is taken before the animals swim away. */
export const thumbnail: ThumbnailOptions = { screenshotTimeMs: 50 };
