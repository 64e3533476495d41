import type { DuelNuked } from '../../../src/shared/records/gameMessages.ts';
import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const image = 'art/gifts/rose.png';
const nuke: DuelNuked = { side: 0, height: 147, teams: ['RED', 'BLUE'], gift: 5655, giftImage: image };

export const scenes: readonly Scene[] = [
  {
    name: 'a viewer saves the red tower',
    query: { secs: 12 },
    async play({ say, pass }) {
      await say('onDuelNuked', nuke);
      await pass(1500);
      await say('onTiktokGift', gift({ sender: 'mia', nickname: 'Mia 🌸 Sommer', image }));
      await pass(300);
      await say('onDuelSaved', { side: 0, restored: 147 });
    },
    moments: [60, 200, 600, 1200, 4300],
  },
  {
    name: 'time runs out for both',
    query: { secs: 12 },
    async play({ say }) {
      await say('onDuelNuked', { ...nuke, teams: ['Die glorreichen Turmbauer', 'فريق الأزرق'] });
      await say('onDuelNuked', { side: 1, height: 92, teams: ['', '<b>فريق</b> الأزرق'] });
    },
    moments: [100, 1100, 2300, 11_900, 12_100],
    backdrop: '#fff',
  },
  {
    name: 'tall, and no gift on the left',
    query: { frame: 1, ga: 0 },
    width: 200,
    height: 900,
    play: async () => {},
    moments: [500],
  },
];

export const thumb: Thumb = {
  query: { frame: 0, secs: 47, ia: image },
  play: async ({ say }) => say('onDuelNuked', { side: 0, height: 147, teams: ['RED', 'BLUE'] }),
  moment: 700,
};
