/*
 * Launches gifts for pictures of fireworks: one costly lion, then two groups of cheaper gifts. The
 * lion's data is shared with the thumbnail, so both show the same gift.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

/**
 * The situation adds a sender to these fields, while the thumbnail leaves the sender to the
 * defaults of gift.
 */
const lion = { giftId: 6369, rawName: 'Lion', coins: 29_999, image: 'art/gifts/lion.png' };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a lion',
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ ...lion, sender: 'mia_plays' })),
    screenshotTimesMs: [500, 1100, 1500, 1600, 1700, 1900, 2200, 2700, 3500],
  },
  {
    name: 'six doughnuts and four roses at once',
    async playEvents({ sendEvent }) {
      const image = 'art/gifts/doughnut.png';
      // No time is advanced between this send and the next, so that the six and the four are in
      // the air together.
      await sendEvent('onTiktokGift', gift({ count: 6, coins: 30, rawName: 'Doughnut', image }));
      await sendEvent('onTiktokGift', gift({ count: 4, image: 'art/gifts/rose.png', sender: 'lou' }));
    },
    screenshotTimesMs: [300, 800, 1200, 1500, 1800, 2200, 2800, 4000],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = {
  // Not a preview on Studio's canvas, which would show sample rockets.
  query: { frame: 0, label: -1 },
  playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift(lion)),
  screenshotTimeMs: 1750,
};
