import { registerRestorableState } from '../page/restorableState.ts';

/**
 * After this many low like counts in a row, a new stream is assumed. A count is low if it is below
 * `NEW_STREAM_SHARE` of the highest one. A single low count isn't enough, because a delayed message may carry
 * an older one.
 */
const LOW_COUNTS_FOR_NEW_STREAM = 5;
const NEW_STREAM_SHARE = 0.8;

/**
 * Returns a function that converts the room's like count to a total over several streams. The room's count
 * starts at 0 with each stream, while the page stays open. Call this after the widget's own
 * `registerRestorableState`.
 */
export const createLikeTotalAcrossStreams = (): ((roomLikeCount: number) => number) => {
  /**
   * When the widget's page is reloaded, perhaps in a newer version, it gets this object. So never rename the
   * fields.
   * - `before`: the likes of earlier streams.
   * - `total`: the highest count of this stream.
   * - `lower`: how many low counts have come in a row.
   */
  let likes = { before: 0, total: 0, lower: 0 };
  // `skipsOldEvents`: missed messages aren't needed, because the next one has the new count.
  registerRestorableState({
    skipsOldEvents: true,
    save: () => likes,
    restore: (saved) => void (likes = saved),
  });
  return (roomLikeCount) => {
    if (!(roomLikeCount > 0)) return 0;
    const { before: earlierStreamsLikes, total: thisStreamLikes } = likes;
    const lowCountsInARow = roomLikeCount < thisStreamLikes * NEW_STREAM_SHARE ? likes.lower + 1 : 0;
    likes =
      lowCountsInARow < LOW_COUNTS_FOR_NEW_STREAM
        ? {
            before: earlierStreamsLikes,
            total: Math.max(thisStreamLikes, roomLikeCount),
            lower: lowCountsInARow,
          }
        : { before: earlierStreamsLikes + thisStreamLikes, total: roomLikeCount, lower: 0 };
    return likes.before + likes.total;
  };
};
