import type { Situation } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';

const createLikeEvent = (count: number, totalLikeCount = 0) => ({ sender: 'mia', count, totalLikeCount });

export const situations: readonly Situation[] = [
  {
    name: 'many likes, then 400 at once, with the counter',
    query: { count: 'on' },
    async playEvents({ sendEvent, advanceTime }) {
      for (let i = 0; i < 30; i++) {
        await sendEvent('onTiktokLike', createLikeEvent(15, 9000 + 15 * i));
        await advanceTime(100);
      }
      await sendEvent('onTiktokLike', createLikeEvent(400, 12_345));
    },
    screenshotTimes: [60, 200, 500, 1000, 2000, 5000],
  },
  {
    name: 'hearts that fly in all directions',
    query: { origin: 'center', count: 'on' },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokLike', createLikeEvent(400)),
    screenshotTimes: [60, 200, 500, 1000, 2000],
    backdrop: '#fff',
  },
  {
    name: 'gifts rise with the hearts',
    query: { origin: 'bottom-left', gifts: 'on' },
    async playEvents({ sendEvent }) {
      await sendEvent('onTiktokLike', createLikeEvent(15));
      await sendEvent('onTiktokGift', gift({ count: 10, image: 'art/gifts/rose.png' }));
    },
    screenshotTimes: [300, 1000, 2000],
    backdrop: '#000',
  },
];

export const thumbnail: Thumbnail = { query: { count: 'on' }, screenshotTime: 4500 };
