/*
 * Sets up a record with a small gift and lets another viewer's streak beat it. The thumbnail shows
 * a single expensive gift instead.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a streak beats a record',
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 12, image: 'art/gifts/doughnut.png' }));
      // Gives the first record time to appear alone before it is replaced.
      await advanceTime(3000);
      // All events of the streak share one sender and picture, and follow each other without a
      // pause.
      for (const event of streak(25, { sender: 'comet.watcher', image: 'art/gifts/rose.png' }))
        await sendEvent('onTiktokGift', event);
    },
    screenshotTimesMs: [80, 200, 420, 700, 3000],
  },
];

export const thumbnail: ThumbnailOptions = {
  playEvents: ({ sendEvent }) =>
    sendEvent(
      'onTiktokGift',
      gift({ sender: 'your_top_fan', coins: 29_999, rawName: 'Lion', image: 'art/gifts/lion.png' }),
    ),
  screenshotTimeMs: 1500,
};
