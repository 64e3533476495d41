import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';
import { showGifts } from '../showGifts.ts';

const blue = (given = {}) =>
  gift({ giftId: 5269, rawName: 'TikTok', sender: 'mia', nickname: 'Mia 🌸', ...given });

export const scenes: readonly Scene[] = [
  {
    name: 'before the first gift, a round of ten seconds, and the next',
    query: { secs: 10, wg: 'ollies-stack', aa: 'tnt', ab: 'tnt' },
    async play(widget) {
      await showGifts(widget);
      await widget.say('onTiktokGift', gift({ coins: 40 }));
      await widget.pass(400);
      await widget.say('onTiktokGift', blue({ coins: 300 }));
    },
    moments: [60, 200, 500, 4000, 9700, 9850, 10_100, 10_600, 13_000, 16_400],
  },
  {
    name: 'to a goal, long names, two reds',
    query: {
      mode: 'goal',
      goal: 500,
      na: 'GIRLS 🌸🌸 VON NEBENAN',
      nb: '<b>فريق الأزرق الكبير',
      ca: '#e0203a',
      cb: '#ff8a70',
    },
    async play(widget) {
      await widget.say(
        'onTiktokGift',
        gift({ coins: 350, sender: '__proto__', nickname: 'the_best_viewer_of_them_all_30' }),
      );
      await widget.say('onTiktokGift', blue({ coins: 20 }));
    },
    moments: [100, 1500],
  },
  {
    name: 'a draw',
    query: { secs: 5, lang: 'de', ca: '#888', cb: '#7bff3c' },
    async play({ say }) {
      for (const event of streak(5)) await say('onTiktokGift', event);
      await say('onTiktokGift', blue({ coins: 5 }));
    },
    moments: [2000, 5400, 7000],
  },
  { name: 'at rest', query: {}, play: showGifts, moments: [500] },
  { name: 'tall', width: 200, height: 900, query: { frame: 1 }, play: showGifts, moments: [500] },
];

export const thumb: Thumb = { play: showGifts, moment: 3200 };
