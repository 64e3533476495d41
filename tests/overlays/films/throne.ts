import { confirmFires } from '../confirmFires.ts';
import { crowd } from '../crowd.ts';
import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'an empty throne is claimed, and taken',
    query: { wg: 'ollies-stack', ta: 'tnt', start: 20 },
    async play(widget) {
      const { say, pass } = widget;
      const [first, second] = crowd(2, { coins: 50 });
      if (first) await say('onTiktokGift', first);
      await pass(4000);
      await say('onTiktokGift', gift({ sender: 'sunny_xo', coins: 30 }));
      await pass(500);
      if (second) await say('onTiktokGift', { ...second, coins: 500 });
      await confirmFires(widget);
    },
    moments: [60, 250, 450, 650, 800, 1000, 1200, 2000, 3500],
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
    async play(widget) {
      const { say, pass } = widget;
      await say('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_', coins: 123_456 }));
      await pass(5100);
      await confirmFires(widget);
    },
    moments: [50, 250, 700, 1500, 3500, 3800, 4300],
  },
  { name: 'empty', play: async () => {}, moments: [100, 900] },
  {
    name: 'tall',
    width: 200,
    height: 900,
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ sender: 'لیلی' }));
      await pass(500);
    },
    moments: [500],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = {
  async play({ say, pass }) {
    const [event] = crowd(1, { coins: 300 });
    if (event) await say('onTiktokGift', event);
    await pass(4000);
    await say('onTiktokGift', { ...(crowd(2)[1] ?? gift()), coins: 210 });
  },
  moment: 2500,
};
