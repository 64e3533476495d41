/*
 * Feeds a like meter with totals that are already high or grow in steps, to show how it picks up a
 * stream in progress. The totals matter more than the counts here.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const createLikeEvent = (count: number, totalLikeCount: number) => ({ sender: 'mia', count, totalLikeCount });

export const situations: readonly WidgetSituation[] = [
  {
    name: 'likes reach the goal of a page that was opened late',
    query: { wg: 'ollies-stack', act: 'tnt' },
    async playEvents({ sendEvent, advanceTime }) {
      // The first event already reports 25,340 likes, as on a page opened late.
      await sendEvent('onTiktokLike', createLikeEvent(15, 25_340));
      await advanceTime(1000);
      // The total rises by 360 although the event counts only 30 likes.
      await sendEvent('onTiktokLike', createLikeEvent(30, 25_700));
      await advanceTime(700);
      await sendEvent('onTiktokLike', createLikeEvent(35, 26_040));
    },
    screenshotTimesMs: [60, 200, 400, 700, 1200, 1700, 2600],
  },
  {
    name: 'a static goal that was reached before',
    query: { mode: 'static' },
    playEvents: ({ sendEvent }) => sendEvent('onTiktokLike', createLikeEvent(15, 1500)),
    screenshotTimesMs: [60, 400, 3000],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = {
  playEvents: async ({ sendEvent, advanceTime }) => {
    // Count and total are equal, as if the stream began with this event.
    await sendEvent('onTiktokLike', createLikeEvent(640, 640));
    await advanceTime(3000);
  },
  screenshotTimeMs: 1500,
};
