/*
 * Keeps the crown on the head of the leader's seat, and hides it if that viewer has no seat. After
 * a takeover, the landing sets off stars and lights up the seat.
 */
import { createCrown, find, createGoldStarBurst, particles } from '../../kit/kit.ts';
import { TURNED_MS } from './podium.ts';
import { type Seat, flashSeat } from './seat.ts';

/** The leader wears it. Whoever takes it from somebody gets stars, too. */
export const boardCrown = (seatOf: (who: string) => Seat | undefined) => {
  const crown = createCrown();
  const stars = createGoldStarBurst(particles(find<HTMLCanvasElement>('.wk-particles')));

  const celebrate = (who: string): void => {
    // Look up the seat again on landing, because the viewer may have lost it since the crown was
    // placed.
    const seat = seatOf(who);
    if (!seat) return;
    const { left, top, width, height } = crown.element.getBoundingClientRect();
    stars(left + width / 2, top + height * 0.35, { count: 16 });
    flashSeat(seat, 'crowned');
  };

  return {
    hide: crown.hide,
    put(who: string, isTakeover: boolean, isStill: boolean): void {
      const head = seatOf(who)?.head;
      if (!head) return crown.hide();
      if (isTakeover) crown.placeOn(head, { delay: TURNED_MS, isStill, onLanded: () => celebrate(who) });
      else if (crown.element.hidden || crown.element.parentElement !== head) crown.placeOn(head, { isStill });
    },
  };
};
