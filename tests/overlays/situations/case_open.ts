/*
 * Opens a case with eight weighted prizes, once with a default gift and once with a gift chosen
 * for the rarest prize. Both situations and the thumbnail share the same prizes.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

/** Prizes with very different chances (`w1` …), some of them with a picture (`i1` …). */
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

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a rose opens the case',
    query,
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift()),
    screenshotTimesMs: [550, 900, 1150, 1500, 2500, 5000, 6900, 7400, 8000],
  },
  {
    name: 'the rarest prize',
    query: { ...query, spin: 1200 },
    // The weights add up to 111, and `w7` has just 1 of them. The result depends on this `msgId`,
    // so another id or other weights may bring a different prize.
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift({ msgId: 'c22' })),
    screenshotTimesMs: [2000, 3100, 3400, 3800, 5000],
  },
];

export const thumbnail: ThumbnailOptions = { query, screenshotTimeMs: 100 };
