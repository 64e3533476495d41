import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'the crown goes to another gifter',
    query: { source: 'topgifter' },
    async play({ say, pass }) {
      await say('onTiktokGift', gift({ sender: 'mia', coins: 20 }));
      await pass(3000);
      await say('onTiktokGift', gift({ sender: 'comet.watcher', coins: 199 }));
    },
    moments: [80, 200, 420, 700, 3000],
  },
];

export const thumb: Thumb = {
  query: { source: 'topgifter' },
  play: ({ say }) => say('onTiktokGift', gift({ sender: 'your_top_fan', coins: 4200 })),
  moment: 1500,
};
