import { keepTotals } from '../page/handover.ts';

/** Late messages may tell an old total; after so many in a row that are so much lower it is another stream's. */
const LOWER_MOST = 5;
const LOWER = 0.8;

/**
 * Goes on with the room's own like total when the next stream begins at 0 again and the page stays open. Call it after
 * the page's own `keepTotals`.
 */
export const roomLikes = (): ((roomTotal: number) => number) => {
  /** `before`: of the streams that have ended */
  let room = { before: 0, total: 0, lower: 0 };
  // The next message tells the total.
  keepTotals({ isLive: true, tell: () => room, goOn: (told) => void (room = told) });
  return (roomTotal) => {
    if (!(roomTotal > 0)) return 0;
    const { before, total } = room;
    const lower = roomTotal < total * LOWER ? room.lower + 1 : 0;
    room =
      lower < LOWER_MOST
        ? { before, total: Math.max(total, roomTotal), lower }
        : { before: before + total, total: roomTotal, lower: 0 };
    return room.before + room.total;
  };
};
