/*
 * Fills a panel of counters with the figures of an evening, then changes them all in quick
 * succession. Both situations share the second helper, which calls the first; the thumbnail uses
 * the first alone.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const sendEveningEvents = async ({ sendEvent, advanceTime }: WidgetPage): Promise<void> => {
  await sendEvent('onTiktokViewers', { viewers: 1284 });
  await sendEvent('onTiktokLike', { sender: 'mia', count: 48_200, totalLikeCount: 0 });
  // 326 × 11 = 3586 diamonds.
  await sendEvent('onTiktokGift', gift({ coins: 11, count: 326 }));
  // Lets the counters reach their first values before anything else changes.
  await advanceTime(3000);
};

/**
 * From there viewers drop by 5 to 1279, likes rise to 48,215, gifts to 328 and diamonds by 1000 to
 * 4586.
 */
const sendRushEvents = async (widget: WidgetPage): Promise<void> => {
  await sendEveningEvents(widget);
  await widget.sendEvent('onTiktokViewers', { viewers: 1279 });
  await widget.sendEvent('onTiktokLike', { sender: 'lou', count: 15, totalLikeCount: 0 });
  await widget.sendEvent('onTiktokGift', gift({ coins: 500, count: 2 }));
};
const screenshotTimesMs = [40, 140, 260, 500, 900, 2000];

export const situations: readonly WidgetSituation[] = [
  {
    name: 'all numbers rise at once',
    query: { show: 'viewers,likes,gifts,diamonds' },
    playEvents: sendRushEvents,
    screenshotTimesMs,
  },
  {
    name: 'in a column',
    query: { layout: 'column', size: 34 },
    width: 340,
    height: 240,
    playEvents: sendRushEvents,
    screenshotTimesMs,
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { size: 38 },
  playEvents: sendEveningEvents,
  screenshotTimeMs: 500,
};
