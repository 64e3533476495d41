import type { Situation } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumbnail } from '../createThumbnail.ts';

/** From a hundred in a hundred and fifty to one in as many, some with a picture */
const query = {
  w1: 32,
  w2: 16,
  w3: 32,
  w4: 8,
  w5: 4,
  w6: 2,
  w7: 1,
  w8: 16,
  i1: 'art/hearts/red.png',
  i4: 'art/slots/gem.png',
  i6: 'art/slots/star.png',
  i7: 'art/slots/crown.png',
};

export const situations: readonly Situation[] = [
  {
    name: 'a rose opens the case',
    query,
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift()),
    timesMs: [550, 900, 1150, 1500, 2500, 5000, 6900, 7400, 8000],
  },
  {
    name: 'the rarest prize',
    query: { ...query, spin: 1200 },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ msgId: 'c22' })),
    timesMs: [2000, 3100, 3400, 3800, 5000],
  },
];

export const thumb: Thumbnail = { query, timeMs: 100 };
