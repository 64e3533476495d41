/*
 * Shows the form of a situations module: scenes for screenshots, each with settings and scripted
 * gifts, and a thumbnail with its own script.
 */
import { createCrowdGifts } from '../createCrowdGifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';
import { gift, streak } from '../gifts.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'three viewers bid until the time is up',
    query: { secs: 12, wg: 'ollies-stack', act: 'tnt' },
    width: 420,
    height: 300,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 20 }));
      await advanceTime(700);
      // The streak is a list of events, sent in order with no time passing between them.
      for (const event of streak(6, { sender: 'a_handle_of_twenty_four', coins: 5 })) {
        await sendEvent('onTiktokGift', event);
      }
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی', coins: 25 }));
    },
    screenshotTimesMs: [150, 700, 4000, 11_400, 11_900, 14_000],
  },
];

/** The picture in Studio's Library. */
export const thumbnail: ThumbnailOptions = {
  async playEvents({ sendEvent }) {
    // The position decides the amount: 500, 120 and 30 coins. `?? 1` would apply from a fourth
    // gift on.
    for (const [i, event] of createCrowdGifts(3).entries())
      await sendEvent('onTiktokGift', { ...event, coins: [500, 120, 30][i] ?? 1 });
  },
  screenshotTimeMs: 2000,
};
