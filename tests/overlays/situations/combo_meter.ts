/*
 * Supplies two event sequences for pictures of a widget, and the picture time of its thumbnail.
 * The sequences await their sends one by one, so events reach the page in the written order. Only
 * the first lets page time pass, between two unfinished streaks and a plain gift.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const image = 'art/gifts/rose.png';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a streak reaches the next level, and ends',
    query: { wg: 'ollies-stack', ka: 'tnt' },
    async playEvents({ sendEvent, advanceTime }) {
      // slice(0, -1) drops the last event that streak returns, so the next run begins without the
      // closing event of this one.
      for (const event of streak(4, { sender: 'lou' }).slice(0, -1)) await sendEvent('onTiktokGift', event);
      for (const event of streak(9, { image }).slice(0, -1)) await sendEvent('onTiktokGift', event);
      await advanceTime(900);
      await sendEvent('onTiktokGift', gift({ giftType: 1, count: 10 }));
    },
    screenshotTimesMs: [60, 160, 320, 700, 3100, 3400, 3900, 5800, 6200],
  },
  {
    name: 'a viewer with a long name and a high count, beside another streak',
    async playEvents({ sendEvent }) {
      const sender = 'a_handle_of_twenty_four_';
      await sendEvent(
        'onTiktokGift',
        gift({ giftType: 1, count: 1234, coins: 99, sender, rawName: 'Birthday Doughnut Party' }),
      );
      await sendEvent('onTiktokGift', gift({ giftType: 1, count: 60, sender: 'لیلی' }));
    },
    screenshotTimesMs: [100, 300, 900, 2500],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = { screenshotTimeMs: 1500 };
