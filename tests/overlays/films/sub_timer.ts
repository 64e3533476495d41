import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const image = 'art/gifts/rose.png';
const follow = { sender: 'a_handle_of_twenty_four_', nickname: 'Lou', profilePicture: '' };

export const scenes: readonly Scene[] = [
  {
    name: 'a streak adds time',
    async play({ say, pass }) {
      for (const event of streak(8, { image, sender: 'mia' }).slice(0, -1)) {
        await say('onTiktokGift', event);
        await pass(100);
      }
    },
    moments: [20, 90, 200, 500, 1000, 1500, 1700],
  },
  {
    name: 'an hour more, after a follow',
    query: { start: 3500, max: 4000 },
    async play({ say, pass }) {
      await say('onTiktokFollow', follow);
      await pass(600);
      await say('onTiktokGift', gift({ coins: 500, image, sender: 'لیلی' }));
    },
    moments: [100, 300, 600, 1200],
    backdrop: '#fff',
  },
  {
    name: 'the last seconds',
    query: { start: 63 },
    play: async () => {},
    moments: [100, 1060, 1150, 1250, 3080, 3250, 3500, 5000],
  },
  {
    name: 'a long end, tall',
    query: { start: 61, end: 'Das war es für heute, danke!', label: 'Marathon bis zum Umfallen' },
    width: 200,
    height: 900,
    play: ({ pass }) => pass(1200),
    moments: [1000],
  },
];

export const thumb: Thumb = { query: { start: 1284 }, moment: 300 };
