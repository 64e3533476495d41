/*
 * Drops balls with single sends, then follows them down through closely spaced pictures. The
 * situations differ in their query and in how many gifts one event carries.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const image = 'art/gifts/rose.png';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a rose drops a ball',
    query: { title: 'PRIZE DROP' },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ image })),
    screenshotTimesMs: [600, 900, 1500, 2400, 3500, 3950, 4100, 4500, 5200],
  },
  {
    name: 'nine buckets, gifts as balls, and six waiting balls',
    query: { n: 9, ball: 'gift', per: 'gift' },
    // With one ball per gift, the seven gifts give one ball in play and six that wait.
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ image, count: 7 })),
    screenshotTimesMs: [900, 2400, 4600, 7600],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { title: 'PRIZE DROP' },
  // Passes a profile picture but no image of the gift.
  playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ profilePicture: 'art/gifts/lion.png' })),
  screenshotTimeMs: 2110,
};
