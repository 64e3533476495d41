import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const thumbnail: ThumbnailOptions = {
  playEvents: ({ sendEvent }) =>
    sendEvent('onTiktokGift', gift({ sender: 'comet.watcher', count: 99, image: 'art/gifts/rose.png' })),
  screenshotTimeMs: 1500,
};
