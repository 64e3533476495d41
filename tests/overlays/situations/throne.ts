import { confirmFireRequests } from '../confirmFireRequests.ts';
import { createCrowdGifts } from '../createCrowdGifts.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a viewer claims the empty throne, and another one takes it',
    query: { wg: 'ollies-stack', ta: 'tnt', start: 20 },
    async playEvents(widget) {
      const { sendEvent, advanceTime } = widget;
      const [firstGift, secondGift] = createCrowdGifts(2, { coins: 50 });
      if (firstGift) await sendEvent('onTiktokGift', firstGift);
      await advanceTime(4000);
      await sendEvent('onTiktokGift', gift({ sender: 'sunny_xo', coins: 30 }));
      await advanceTime(500);
      if (secondGift) await sendEvent('onTiktokGift', { ...secondGift, coins: 500 });
      await confirmFireRequests(widget);
    },
    screenshotTimesMs: [60, 250, 450, 650, 800, 1000, 1200, 2000, 3500],
  },
  {
    name: 'a king reigns long enough to win',
    query: {
      wg: 'ollies-stack',
      ka: 'tnt',
      reign: 5,
      start: 20,
      lang: 'de',
      title: 'Wer wird König des Abends?',
    },
    async playEvents(widget) {
      const { sendEvent, advanceTime } = widget;
      await sendEvent('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_', coins: 123_456 }));
      await advanceTime(5100);
      await confirmFireRequests(widget);
    },
    screenshotTimesMs: [50, 250, 700, 1500, 3500, 3800, 4300],
  },
  { name: 'an empty throne', playEvents: async () => {}, screenshotTimesMs: [100, 900] },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی' }));
      await advanceTime(500);
    },
    screenshotTimesMs: [500],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = {
  async playEvents({ sendEvent, advanceTime }) {
    const [event] = createCrowdGifts(1, { coins: 300 });
    if (event) await sendEvent('onTiktokGift', event);
    await advanceTime(4000);
    await sendEvent('onTiktokGift', { ...(createCrowdGifts(2)[1] ?? gift()), coins: 210 });
  },
  screenshotTimeMs: 2500,
};
