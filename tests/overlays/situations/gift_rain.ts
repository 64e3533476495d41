/*
 * Lets gifts and likes fall as rain, with pictures from the first drops until late in the fall.
 * The first situation mixes four kinds and sends the lion later; the second tests gifts without an
 * image in a low, wide frame. The thumbnail has its own smaller mix.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const LIKE_EVENT = { sender: 'mia', count: 15, totalLikeCount: 0 };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'roses, doughnuts, hearts and a lion, until they disappear',
    query: { likes: 'on' },
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ count: 20, image: 'art/gifts/rose.png' }));
      await sendEvent('onTiktokLike', LIKE_EVENT);
      await sendEvent('onTiktokGift', gift({ count: 6, coins: 30, image: 'art/gifts/doughnut.png' }));
      // The lion starts 800 ms after the lighter items, so it falls through a shower that is
      // already under way.
      await advanceTime(800);
      const sender = 'the_best_viewer_of_them_all';
      const image = 'art/gifts/lion.png';
      await sendEvent('onTiktokGift', gift({ coins: 29_999, rawName: 'Lion', sender, image }));
    },
    screenshotTimesMs: [100, 400, 800, 1300, 3000, 10_200, 10_600, 11_500],
  },
  {
    name: 'gifts without pictures, in a low frame',
    width: 1280,
    height: 360,
    // No image is passed, so the page receives whatever gift sets by default.
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ count: 20, coins: 500, sender: 'lou' })),
    screenshotTimesMs: [500, 2500],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = {
  async playEvents({ sendEvent, advanceTime }) {
    // Lets the page run for 1500 ms before the first gift falls.
    await advanceTime(1500);
    await sendEvent('onTiktokGift', gift({ count: 7, image: 'art/gifts/rose.png' }));
    await sendEvent('onTiktokGift', gift({ count: 4, coins: 30, image: 'art/gifts/doughnut.png' }));
  },
  screenshotTimeMs: 650,
};
