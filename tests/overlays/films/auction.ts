import { confirmFires } from '../confirmFires.ts';
import { crowd } from '../crowd.ts';
import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'bids, overtime, and the hammer falls',
    query: { secs: 10, snipe: 5, wg: 'ollies-stack', ka: 'tnt' },
    async play({ say, pass }) {
      for (const [i, event] of crowd(3).entries()) {
        await say('onTiktokGift', { ...event, coins: [50, 20, 99][i] ?? 1 });
        await pass(300);
      }
      await pass(6000);
      await say('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_', coins: 1500 }));
    },
    moments: [80, 250, 600, 1500, 2150, 2600, 3600, 5060, 5200, 5500, 6500],
  },
  { name: 'nobody has bid', play: async () => {}, moments: [100, 340, 400] },
  {
    name: 'not enough yet, then sold',
    query: {
      wg: 'ollies-stack',
      ka: 'tnt',
      min: 500,
      secs: 10,
      lang: 'de',
      item: 'Ich singe euer Lieblingslied 🎤 <b>live</b>',
      color: '#7a3ff2',
    },
    async play(widget) {
      const { say, pass } = widget;
      await say('onTiktokGift', gift({ sender: 'لیلی', coins: 400 }));
      await pass(500);
      await say('onTiktokGift', gift({ sender: 'Lou 🦖', coins: 123_456, nickname: '' }));
      await pass(10_100);
      await confirmFires(widget);
    },
    moments: [100, 900],
    backdrop: '#fff',
  },
  {
    name: 'tall',
    width: 200,
    height: 900,
    query: { frame: 1, min: 500 },
    play: async () => {},
    moments: [500],
  },
];

export const thumb: Thumb = {
  async play({ say }) {
    for (const [i, event] of crowd(3).entries()) {
      await say('onTiktokGift', { ...event, coins: [2400, 1350, 900][i] ?? 1 });
    }
  },
  moment: 1500,
};
