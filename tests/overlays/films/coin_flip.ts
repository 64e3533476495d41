import { confirmFires } from '../confirmFires.ts';
import { crowd } from '../crowd.ts';
import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const PRIZES = { t1: '10 push-ups', t2: 'Free Skip', wg: 'ollies-stack', a1: 'tnt', a2: 'tnt' };

export const scenes: readonly Scene[] = [
  {
    name: 'a flip, with more to come',
    query: PRIZES,
    async play({ say, pass }) {
      for (const event of crowd(6)) await say('onTiktokGift', event);
      await pass(400);
    },
    moments: [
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
    async play(widget) {
      await widget.say('onTiktokGift', gift({ sender: 'a_handle_of_twenty_four_' }));
      await widget.pass(3000);
      await confirmFires(widget);
    },
    moments: [1000],
    backdrop: '#fff',
  },
  {
    name: 'tall',
    width: 200,
    height: 900,
    play: ({ say }) => say('onTiktokGift', gift({ sender: 'لیلی' })),
    moments: [4000],
  },
];

export const thumb: Thumb = {
  query: { t1: 'Push-ups', t2: 'Free Skip' },
  async play({ say }) {
    for (const event of crowd(1)) await say('onTiktokGift', event);
  },
  moment: 725,
};
