import { animate } from './animate.ts';

/** The first half of a flip: the old side turns away. */
const FIRST_HALF_MS = 150;
const SECOND_HALF_MS = 420;

export interface CardFlip {
  /**
   * Flips the card. In the middle of the flip, when the card is invisible, `paint` must change its content.
   * `after` is called directly after that.
   */
  flipTo(paint: () => void, after?: () => void): void;
  /** Returns whether `paint` has yet to be called. Until then, another `flipTo` replaces it. */
  isPending(): boolean;
}

/**
 * Creates the flip animation of a card, for instance when another viewer takes the lead. If the lead changes
 * again during the first half of a flip, the card doesn't flip twice: only the new side is replaced.
 */
export const createCardFlip = (card: HTMLElement): CardFlip => {
  let newSide: { paint: () => void; after?: (() => void) | undefined } | undefined;

  const showNewSide = (firstHalf?: Animation): void => {
    // The first half keeps its last frame (`fill: 'forwards'`), in which the card is invisible. Cancel it, or
    // the card would disappear again after the second half.
    firstHalf?.cancel();
    const side = newSide;
    newSide = undefined;
    side?.paint();
    animate(
      card,
      [
        { transform: 'perspective(600px) rotateX(-90deg)', opacity: 0 },
        { transform: 'perspective(600px) rotateX(14deg)', opacity: 1, offset: 0.6 },
        { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
      ],
      { duration: SECOND_HALF_MS, easing: 'cubic-bezier(.3, 1.1, .5, 1)' },
    );
    side?.after?.();
  };

  return {
    flipTo(paint, after) {
      const isFlipping = newSide !== undefined;
      newSide = { paint, after };
      // Don't start the flip again: with many quick changes, no new side would ever appear.
      if (isFlipping) return;
      const firstHalf = animate(
        card,
        [
          { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
          { transform: 'perspective(600px) rotateX(88deg)', opacity: 0.4 },
        ],
        { duration: FIRST_HALF_MS, easing: 'ease-in', fill: 'forwards' },
      );
      if (firstHalf) setTimeout(() => showNewSide(firstHalf), FIRST_HALF_MS);
      else showNewSide();
    },
    isPending: () => newSide !== undefined,
  };
};
