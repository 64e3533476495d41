import { animate } from './animate.ts';

/** The first half of a flip: the old side turns away. */
const FIRST_HALF_MS = 150;
const SECOND_HALF_MS = 420;

export interface CardFlip {
  /**
   * Flips the card. `drawNewSide` is called in the middle of the flip, when the card is invisible, and must
   * change the card's content. `onNewSideDrawn` is called directly after that.
   */
  flipTo(drawNewSide: () => void, onNewSideDrawn?: () => void): void;
  /**
   * Returns whether the old side is still turning away. Until it has, another `flipTo` replaces the new side.
   */
  hasPendingSide(): boolean;
}

/**
 * Creates the flip animation of a card, for instance when another viewer takes the lead. If the lead changes
 * again during the first half of a flip, the card doesn't flip twice: only the new side is replaced.
 */
export const createCardFlip = (card: HTMLElement): CardFlip => {
  let newSide: { draw: () => void; onDrawn?: (() => void) | undefined } | undefined;

  const showNewSide = (firstHalf?: Animation): void => {
    // The first half keeps its last frame (`fill: 'forwards'`), in which the card is invisible. Cancel it, or
    // the card would disappear again after the second half.
    firstHalf?.cancel();
    const side = newSide;
    newSide = undefined;
    side?.draw();
    animate(
      card,
      [
        { transform: 'perspective(600px) rotateX(-90deg)', opacity: 0 },
        { transform: 'perspective(600px) rotateX(14deg)', opacity: 1, offset: 0.6 },
        { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
      ],
      { duration: SECOND_HALF_MS, easing: 'cubic-bezier(.3, 1.1, .5, 1)' },
    );
    side?.onDrawn?.();
  };

  return {
    flipTo(drawNewSide, onNewSideDrawn) {
      const isFlipping = newSide !== undefined;
      newSide = { draw: drawNewSide, onDrawn: onNewSideDrawn };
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
    hasPendingSide: () => newSide !== undefined,
  };
};
