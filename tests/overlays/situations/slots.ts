/*
 * Starts a spin with one gift and pictures it from the turning reels to the result. The second
 * situation sets its query so that the jackpot comes up.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const image = 'art/gifts/rose.png';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a rose pulls the lever',
    query: { title: 'LUCKY SPIN' },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ image })),
    screenshotTimesMs: [700, 900, 1080, 1400, 2200, 3600, 4900, 5300, 8200],
  },
  {
    name: 'the jackpot',
    query: { w6: 1, w1: 0, w2: 0, w3: 2, w4: 0, w5: 0, t6: 'VIP for a week' },
    // Only w3 and w6 are above 0 in this query. The message id is fixed here, not left to gift.
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ image, msgId: 'jackpot' })),
    screenshotTimesMs: [300, 4000, 4900, 5300, 5700, 6100, 6700],
  },
];

export const thumbnail: ThumbnailOptions = { query: { title: 'LUCKY SPIN' } };
