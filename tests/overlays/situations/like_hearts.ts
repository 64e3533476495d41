/*
 * Sends likes in small steady portions and in one burst, so that pictures show both a stream of
 * hearts and a crowd. The last situation mixes in gifts.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

/**
 * The total stays 0 unless a caller passes one.
 */
const createLikeEvent = (count: number, totalLikeCount = 0) => ({ sender: 'mia', count, totalLikeCount });

export const situations: readonly WidgetSituation[] = [
  {
    name: 'many likes, then 400 at once, with the counter',
    query: { count: 'on' },
    async playEvents({ sendEvent, advanceTime }) {
      for (let i = 0; i < 30; i++) {
        // The total grows by the same 15 as the count, from 9000 to 9000 + 15 × 29 = 9435, over 30
        // × 100 = 3000 ms.
        await sendEvent('onTiktokLike', createLikeEvent(15, 9000 + 15 * i));
        await advanceTime(100);
      }
      // The total jumps from 9435 to 12,345, far more than the 400 likes of this event.
      await sendEvent('onTiktokLike', createLikeEvent(400, 12_345));
    },
    screenshotTimesMs: [60, 200, 500, 1000, 2000, 5000],
  },
  {
    name: 'hearts that fly in all directions',
    query: { origin: 'center', count: 'on' },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokLike', createLikeEvent(400)),
    screenshotTimesMs: [60, 200, 500, 1000, 2000],
    backdrop: '#fff',
  },
  {
    name: 'gifts rise with the hearts',
    query: { origin: 'bottom-left', gifts: 'on' },
    async playEvents({ sendEvent }) {
      await sendEvent('onTiktokLike', createLikeEvent(15));
      await sendEvent('onTiktokGift', gift({ count: 10, image: 'art/gifts/rose.png' }));
    },
    screenshotTimesMs: [300, 1000, 2000],
    backdrop: '#000',
  },
];

export const thumbnail: ThumbnailOptions = { query: { count: 'on' }, screenshotTimeMs: 4500 };
