/*
 * Plays auctions from the first bid to the sale, and also without bids or with a bid that is too
 * low. The scripts depend on the settings: their pauses are chosen to fit `secs`, and their
 * amounts to fit `min`.
 */
import { confirmFireRequests } from '../confirmFireRequests.ts';
import { createCrowdGifts } from '../createCrowdGifts.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'bids, overtime and the sale',
    query: { secs: 10, snipe: 5, wg: 'ollies-stack', ka: 'tnt' },
    async playEvents({ sendEvent, advanceTime }) {
      for (const [i, event] of createCrowdGifts(3).entries()) {
        await sendEvent('onTiktokGift', { ...event, coins: [50, 20, 99][i] ?? 1 });
        await advanceTime(300);
      }
      await advanceTime(6000);
      // This bid comes 3 × 300 + 6000 = 6900 ms after the first one. Counted from there, 3.1 of
      // the 10 seconds are left, which is less than `snipe: 5`, so the bid leads to overtime.
      await sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_', coins: 1500 }));
    },
    screenshotTimesMs: [80, 250, 600, 1500, 2150, 2600, 3600, 5060, 5200, 5500, 6500],
  },
  { name: 'nobody has bid', playEvents: async () => {}, screenshotTimesMs: [100, 340, 400] },
  {
    name: 'a bid below the minimum, then a sale',
    query: {
      wg: 'ollies-stack',
      ka: 'tnt',
      min: 500,
      secs: 10,
      lang: 'de',
      item: 'Ich singe euer Lieblingslied 🎤 <b>live</b>',
      color: '#7a3ff2',
    },
    async playEvents(widget) {
      const { sendEvent, advanceTime } = widget;
      // 400 coins are below `min: 500`. The next bid is far above it.
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی', coins: 400 }));
      await advanceTime(500);
      await sendEvent('onTiktokGift', gift({ sender: 'Lou 🦖', coins: 123_456, nickname: '' }));
      // The pause is 100 ms longer than `secs: 10`. The sale has to happen before its request can
      // be confirmed, so this order matters.
      await advanceTime(10_100);
      await confirmFireRequests(widget);
    },
    screenshotTimesMs: [100, 900],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { frame: 1, min: 500 },
    playEvents: async () => {},
    screenshotTimesMs: [500],
  },
];

export const thumbnail: ThumbnailOptions = {
  async playEvents({ sendEvent }) {
    for (const [i, event] of createCrowdGifts(3).entries()) {
      await sendEvent('onTiktokGift', { ...event, coins: [2400, 1350, 900][i] ?? 1 });
    }
  },
  screenshotTimeMs: 1500,
};
