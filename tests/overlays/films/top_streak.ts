import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

export const thumb: Thumb = {
  play: ({ say }) =>
    say('onTiktokGift', gift({ sender: 'comet.watcher', count: 99, image: 'art/gifts/rose.png' })),
  moment: 1500,
};
