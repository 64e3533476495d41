/*
 * Fills a jar with gifts from a generated crowd, then adds a final gift whose effect the pictures
 * follow. The fill helper is shared by both situations and the thumbnail, which differ in the
 * number of gifts.
 */
import { createCrowdGifts } from '../createCrowdGifts.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

/**
 * Advances 60 ms after each gift, so tokens drop one after another; 59 gifts take 59 × 60 = 3540
 * ms of page time.
 */
const fillJar =
  (gifts: number) =>
  async ({ sendEvent, advanceTime }: WidgetPage): Promise<void> => {
    for (const event of createCrowdGifts(gifts)) {
      await sendEvent('onTiktokGift', event);
      await advanceTime(60);
    }
  };

export const situations: readonly WidgetSituation[] = [
  {
    name: 'the last of sixty tokens, and the emptying of the jar',
    async playEvents(widget) {
      // One short of sixty, so that the gift below is the one that completes the jar.
      await fillJar(59)(widget);
      await widget.advanceTime(1500);
      await widget.sendEvent('onTiktokGift', gift({ sender: 'لیلی' }));
    },
    screenshotTimesMs: [60, 300, 700, 1000, 1250, 1600, 2600, 4000],
  },
  {
    name: 'large tokens, and four gifts at once',
    query: { cap: 14, label: 'FILL IT FOR A BOSS', color: '#ff5a8a' },
    width: 300,
    height: 420,
    async playEvents(widget) {
      await fillJar(5)(widget);
      await widget.sendEvent('onTiktokGift', gift({ sender: '🦄🦄', count: 4 }));
    },
    screenshotTimesMs: [60, 300, 600, 2500],
  },
];

export const thumbnail: ThumbnailOptions = { playEvents: fillJar(38), screenshotTimeMs: 2500 };
