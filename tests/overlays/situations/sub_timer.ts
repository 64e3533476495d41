/*
 * Extends a timer with gifts and a follow, or lets it run down by itself, for pictures of both.
 * The start value of a query places the timer near the moment of interest, such as the full hour
 * or the last minute.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const image = 'art/gifts/rose.png';
const follow = { sender: 'a_handle_of_twenty_four_', nickname: 'Lou', profilePicture: '' };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a streak adds time',
    async playEvents({ sendEvent, advanceTime }) {
      // The streak stays open, as its last event is dropped; the 100 ms after each event spread
      // the additions out.
      for (const event of streak(8, { image, sender: 'mia' }).slice(0, -1)) {
        await sendEvent('onTiktokGift', event);
        await advanceTime(100);
      }
    },
    screenshotTimesMs: [20, 90, 200, 500, 1000, 1500, 1700],
  },
  {
    name: 'a follow and a gift extend the timer to more than an hour',
    query: { start: 3500, max: 4000 },
    async playEvents({ sendEvent, advanceTime }) {
      // The timer starts 100 seconds below the hour of 3600, and max leaves room up to 4000.
      await sendEvent('onTiktokFollow', follow);
      await advanceTime(600);
      await sendEvent('onTiktokGift', gift({ coins: 500, image, sender: 'لیلی' }));
    },
    screenshotTimesMs: [100, 300, 600, 1200],
    backdrop: '#fff',
  },
  {
    name: 'the last seconds',
    query: { start: 63 },
    // Nothing is sent: the clock alone takes 63 seconds down past 60 after about three.
    playEvents: async () => {},
    screenshotTimesMs: [100, 1060, 1150, 1250, 3080, 3250, 3500, 5000],
  },
  {
    name: 'a long text at the end, in a tall frame',
    query: { start: 61, end: 'Das war es für heute, danke!', label: 'Marathon bis zum Umfallen' },
    width: 200,
    height: 900,
    playEvents: ({ advanceTime }) => advanceTime(1200),
    screenshotTimesMs: [1000],
  },
];

export const thumbnail: ThumbnailOptions = { query: { start: 1284 }, screenshotTimeMs: 300 };
