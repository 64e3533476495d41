import { keepTotals } from '../page/handover.ts';

/** One late message may tell an old total; after so many in a row it is another stream's. */
const LOWER_MOST = 3;

/**
 * Goes on with the room's own like total when the next stream begins at 0 again and the page stays open. Call it after
 * the page's own `keepTotals`.
 */
export const roomLikes = (): ((roomTotal: number) => number) => {
  /** `before`: of the streams that have ended */
  let room = { before: 0, total: 0, lower: 0 };
  keepTotals({ tell: () => room, goOn: (told) => void (room = told) });
  return (roomTotal) => {
    if (roomTotal <= 0) return 0;
    const { before, total } = room;
    const lower = roomTotal < total / 2 ? room.lower + 1 : 0;
    room =
      lower < LOWER_MOST
        ? { before, total: Math.max(total, roomTotal), lower }
        : { before: before + total, total: roomTotal, lower: 0 };
    return room.before + room.total;
  };
};
