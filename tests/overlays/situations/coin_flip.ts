/*
 * Flips a coin for gifts and captures the flight, the landing and the prize. One situation fills
 * the queue, and the others test long texts and a tall frame.
 */
import { confirmFireRequests } from '../confirmFireRequests.ts';
import { createCrowdGifts } from '../createCrowdGifts.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const PRIZE_SETTINGS = { t1: '10 push-ups', t2: 'Free Skip', wg: 'ollies-stack', a1: 'tnt', a2: 'tnt' };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a flip while other viewers are waiting',
    query: PRIZE_SETTINGS,
    async playEvents({ sendEvent, advanceTime }) {
      // Six gifts arrive with no time between them, so the later ones have to wait while the first
      // flip runs.
      for (const event of createCrowdGifts(6)) await sendEvent('onTiktokGift', event);
      await advanceTime(400);
    },
    screenshotTimesMs: [
      60, 200, 420, 520, 700, 900, 1100, 1400, 1640, 1700, 1900, 2500, 2700, 2900, 3600, 5600, 5900, 6600,
    ],
  },
  {
    name: 'long prizes and names, in German',
    query: {
      lang: 'de',
      t1: 'Geschwindigkeitsbegrenzung aufgehoben',
      t2: 'Ich singe ein Lied 🎤',
      w1: 0,
      wg: 'ollies-stack',
      a2: 'tnt',
      c2: '#3355ff',
    },
    // `w1: 0` rules out the first prize, which has no action here. The coin lands on the second
    // one, whose action is set by `a2`, so there is a request to confirm.
    async playEvents(widget) {
      await widget.sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_' }));
      // The coin needs this time to land. Confirming earlier would find no request.
      await widget.advanceTime(3000);
      await confirmFireRequests(widget);
    },
    screenshotTimesMs: [1000],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ sender: 'لیلی' })),
    screenshotTimesMs: [4000],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { t1: 'Push-ups', t2: 'Free Skip' },
  async playEvents({ sendEvent }) {
    // A single gift keeps the queue empty in the picture.
    for (const event of createCrowdGifts(1)) await sendEvent('onTiktokGift', event);
  },
  screenshotTimeMs: 725,
};
