import type { Situation } from '../filmWidget.ts';
import { gift } from '../gifts.ts';

export const situations: readonly Situation[] = [
  {
    name: 'every class, and what flies',
    width: 900,
    height: 520,
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift()),
    timesMs: [120, 500],
  },
];
