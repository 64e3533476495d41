/*
 * Shows the top gifter and how the title passes from one viewer to the next. The thumbnail needs a
 * single gift, as it shows only a holder.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'the crown goes to another gifter',
    query: { source: 'topgifter' },
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 20 }));
      await advanceTime(3000);
      // 199 coins beat mia's 20. The 3000 ms before let her crown come to rest first.
      await sendEvent('onTiktokGift', gift({ sender: 'comet.watcher', coins: 199 }));
    },
    screenshotTimesMs: [80, 200, 420, 700, 3000],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { source: 'topgifter' },
  playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ sender: 'your_top_fan', coins: 4200 })),
  screenshotTimeMs: 1500,
};
