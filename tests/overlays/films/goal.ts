import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'a large gift meets the goal, and the next round opens',
    query: { source: 'diamonds', goal: 2000, start: 1100, wg: 'ollies-stack', act: 'tnt' },
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ coins: 200 }));
      await pass(900);
      await say('onTiktokGift', gift({ coins: 1000 }));
    },
    moments: [60, 160, 300, 500, 900, 1600, 1900, 2600],
  },
  {
    name: 'a gift of a fifth',
    query: { source: 'gifts', goal: 100, start: 12 },
    async play({ say }) {
      await say('onTiktokGift', gift({ count: 20 }));
    },
    moments: [60, 160, 300, 620, 900, 1600],
  },
  {
    name: 'a static goal that is met',
    query: { source: 'follows', goal: 5, start: 4, mode: 'static' },
    async play({ say, pass }) {
      await say('onTiktokFollow', { sender: 'mia', nickname: '', profilePicture: '' });
      await pass(300);
    },
    moments: [300, 4000],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = { query: { start: 680 }, moment: 1500 };
