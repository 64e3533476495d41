/*
 * Raises a meter with gifts of different value and pictures its rise and fall. The situations
 * share one query, which the vertical one extends, and pauses between gifts let the meter react
 * before the next arrives.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const query = { wg: 'ollies-stack', ma: 'tnt' };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a gift lifts the meter by two levels',
    query,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ coins: 450 }));
      await advanceTime(200);
    },
    screenshotTimesMs: [100, 400, 900, 2500],
  },
  {
    name: 'a full meter, and its fall afterwards',
    query,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ coins: 850 }));
      await advanceTime(1500);
      // 850 and 600 coins make 1450 in total, less what the meter loses in the 1500 ms between
      // them.
      await sendEvent('onTiktokGift', gift({ coins: 600 }));
    },
    screenshotTimesMs: [60, 200, 500, 1500, 2100, 3500],
  },
  {
    name: 'a vertical meter',
    query: { ...query, orient: 'vertical' },
    width: 200,
    height: 640,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ coins: 700 }));
      await advanceTime(1500);
      // A small gift after a large one, followed by a larger one only 300 ms later.
      await sendEvent('onTiktokGift', gift({ coins: 100 }));
      await advanceTime(300);
      await sendEvent('onTiktokGift', gift({ coins: 400 }));
    },
    screenshotTimesMs: [60, 600, 1500, 3500],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { decay: 0 },
  // With decay at 0 the level should still stand when the picture is taken at 4000 ms.
  playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ coins: 200 })),
  screenshotTimeMs: 4000,
};
