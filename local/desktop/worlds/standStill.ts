/**
 * For pages that nobody looks at: what would move for ever stands still, or it has the processor draw 60 times a
 * second.
 *
 * Sent to pages as source: it may use nothing from outside itself.
 */
export const standStill = (): void =>
  document.addEventListener(
    'animationstart',
    ({ target }) => {
      for (const move of (target as Element).getAnimations({ subtree: true }))
        if (move.effect?.getComputedTiming().endTime === Infinity) move.pause();
    },
    true,
  );
