import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';
import { sendGiftImages } from '../sendGiftImages.ts';

const blueGift = (fields = {}) =>
  gift({ giftId: 5269, rawName: 'TikTok', sender: 'mia', nickname: 'Mia 🌸', ...fields });

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a round of ten seconds, and the next one',
    query: { secs: 10, wg: 'ollies-stack', aa: 'tnt', ab: 'tnt' },
    async playEvents(widget) {
      await sendGiftImages(widget);
      await widget.sendEvent('onTiktokGift', gift({ coins: 40 }));
      await widget.advanceTime(400);
      await widget.sendEvent('onTiktokGift', blueGift({ coins: 300 }));
    },
    screenshotTimesMs: [60, 200, 500, 4000, 9700, 9850, 10_100, 10_600, 13_000, 16_400],
  },
  {
    name: 'a round up to a goal, with long names and similar colors',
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
    screenshotTimesMs: [100, 1500],
  },
  {
    name: 'a draw',
    query: { secs: 5, lang: 'de', ca: '#888', cb: '#7bff3c' },
    async playEvents({ sendEvent }) {
      for (const event of streak(5)) await sendEvent('onTiktokGift', event);
      await sendEvent('onTiktokGift', blueGift({ coins: 5 }));
    },
    screenshotTimesMs: [2000, 5400, 7000],
  },
  { name: 'before the first gift', query: {}, playEvents: sendGiftImages, screenshotTimesMs: [500] },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { frame: 1 },
    playEvents: sendGiftImages,
    screenshotTimesMs: [500],
  },
];

export const thumbnail: ThumbnailOptions = { playEvents: sendGiftImages, screenshotTimeMs: 3200 };
