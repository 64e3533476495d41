import { animate } from './animate.ts';

const TURN_AWAY_MS = 150;

export interface CardTurn {
  /** Turns the card over: `paint` writes the new side while the card stands edge-on, then `after` runs */
  to(paint: () => void, after?: () => void): void;
  /** The new side isn't painted yet; whatever it will show can still change */
  pending(): boolean;
}

/** Turns a card on each change of holder. A turn that cuts another short paints only the last. */
export const cardTurn = (card: HTMLElement): CardTurn => {
  let away: Animation | undefined;
  let swap = 0;

  return {
    to(paint, after) {
      clearTimeout(swap);
      swap = 0;
      away?.cancel();
      away = animate(
        card,
        [
          { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
          { transform: 'perspective(600px) rotateX(88deg)', opacity: 0.4 },
        ],
        { duration: TURN_AWAY_MS, easing: 'ease-in', fill: 'forwards' },
      );
      if (!away) {
        paint();
        after?.();
        return;
      }
      swap = window.setTimeout(() => {
        swap = 0;
        // The held end frame would apply again after the second half and leave the card invisible.
        away?.cancel();
        away = undefined;
        paint();
        animate(
          card,
          [
            { transform: 'perspective(600px) rotateX(-90deg)', opacity: 0 },
            { transform: 'perspective(600px) rotateX(14deg)', opacity: 1, offset: 0.6 },
            { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
          ],
          { duration: 420, easing: 'cubic-bezier(.3, 1.1, .5, 1)' },
        );
        after?.();
      }, TURN_AWAY_MS);
    },
    pending: () => swap !== 0,
  };
};
