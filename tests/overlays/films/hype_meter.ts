import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const query = { wg: 'ollies-stack', ma: 'tnt' };

export const scenes: readonly Scene[] = [
  {
    name: 'a gift lifts the meter by two levels, another one fills it',
    query,
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ coins: 450 }));
      await pass(200);
    },
    moments: [100, 400, 900, 2500],
  },
  {
    name: 'a full meter, and after',
    query,
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ coins: 850 }));
      await pass(1500);
      await say('onTiktokGift', gift({ coins: 600 }));
    },
    moments: [60, 200, 500, 1500, 2100, 3500],
  },
  {
    name: 'upright',
    query: { ...query, orient: 'vertical' },
    width: 200,
    height: 640,
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ coins: 700 }));
      await pass(1500);
      await say('onTiktokGift', gift({ coins: 100 }));
      await pass(300);
      await say('onTiktokGift', gift({ coins: 400 }));
    },
    moments: [60, 600, 1500, 3500],
  },
];

export const thumb: Thumb = {
  query: { decay: 0 },
  play: ({ say }) => say('onTiktokGift', gift({ coins: 200 })),
  moment: 4000,
};
