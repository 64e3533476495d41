import { gift } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';

export const thumbnail: Thumbnail = {
  playEvents: ({ sendEvent }) =>
    sendEvent('onTiktokGift', gift({ sender: 'comet.watcher', count: 99, image: 'art/gifts/rose.png' })),
  screenshotTime: 1500,
};
