import type { Situation } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';
import { sendGiftImages } from '../sendGiftImages.ts';

const blueGift = (fields = {}) =>
  gift({ giftId: 5269, rawName: 'TikTok', sender: 'mia', nickname: 'Mia 🌸', ...fields });

export const situations: readonly Situation[] = [
  {
    name: 'before the first gift, a round of ten seconds, and the next',
    query: { secs: 10, wg: 'ollies-stack', aa: 'tnt', ab: 'tnt' },
    async playEvents(widget) {
      await sendGiftImages(widget);
      await widget.sendEvent('onTiktokGift', gift({ coins: 40 }));
      await widget.advanceTime(400);
      await widget.sendEvent('onTiktokGift', blueGift({ coins: 300 }));
    },
    timesMs: [60, 200, 500, 4000, 9700, 9850, 10_100, 10_600, 13_000, 16_400],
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
    async playEvents(widget) {
      await widget.sendEvent(
        'onTiktokGift',
        gift({ coins: 350, sender: '__proto__', nickname: 'the_best_viewer_of_them_all_30' }),
      );
      await widget.sendEvent('onTiktokGift', blueGift({ coins: 20 }));
    },
    timesMs: [100, 1500],
  },
  {
    name: 'a draw',
    query: { secs: 5, lang: 'de', ca: '#888', cb: '#7bff3c' },
    async playEvents({ sendEvent }) {
      for (const event of streak(5)) await sendEvent('onTiktokGift', event);
      await sendEvent('onTiktokGift', blueGift({ coins: 5 }));
    },
    timesMs: [2000, 5400, 7000],
  },
  { name: 'at rest', query: {}, playEvents: sendGiftImages, timesMs: [500] },
  { name: 'tall', width: 200, height: 900, query: { frame: 1 }, playEvents: sendGiftImages, timesMs: [500] },
];

export const thumb: Thumbnail = { playEvents: sendGiftImages, timeMs: 3200 };
