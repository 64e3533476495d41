import { confirmFireRequests } from '../confirmFireRequests.ts';
import { crowd } from '../createCrowdGifts.ts';
import type { Situation } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';

export const situations: readonly Situation[] = [
  {
    name: 'an empty throne is claimed, and taken',
    query: { wg: 'ollies-stack', ta: 'tnt', start: 20 },
    async playEvents(widget) {
      const { sendEvent, advanceTime } = widget;
      const [first, second] = crowd(2, { coins: 50 });
      if (first) await sendEvent('onTiktokGift', first);
      await advanceTime(4000);
      await sendEvent('onTiktokGift', gift({ sender: 'sunny_xo', coins: 30 }));
      await advanceTime(500);
      if (second) await sendEvent('onTiktokGift', { ...second, coins: 500 });
      await confirmFireRequests(widget);
    },
    timesMs: [60, 250, 450, 650, 800, 1000, 1200, 2000, 3500],
  },
  {
    name: 'a reign is won',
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
    timesMs: [50, 250, 700, 1500, 3500, 3800, 4300],
  },
  { name: 'empty', playEvents: async () => {}, timesMs: [100, 900] },
  {
    name: 'tall',
    width: 200,
    height: 900,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی' }));
      await advanceTime(500);
    },
    timesMs: [500],
    backdrop: '#fff',
  },
];

export const thumb: Thumbnail = {
  async playEvents({ sendEvent, advanceTime }) {
    const [event] = crowd(1, { coins: 300 });
    if (event) await sendEvent('onTiktokGift', event);
    await advanceTime(4000);
    await sendEvent('onTiktokGift', { ...(crowd(2)[1] ?? gift()), coins: 210 });
  },
  timeMs: 2500,
};
