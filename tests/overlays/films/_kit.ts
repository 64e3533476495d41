import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'every class, and what flies',
    width: 900,
    height: 520,
    play: ({ say }) => say('onTiktokGift', gift()),
    moments: [120, 500],
  },
];
