/**
 * Pauses animations that never end, for pages that nobody sees. Otherwise the processor would draw 60 frames
 * a second for them.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const pauseEndlessAnimations = (): void =>
  document.addEventListener(
    'animationstart',
    ({ target }) => {
      for (const animation of (target as Element).getAnimations({ subtree: true }))
        if (animation.effect?.getComputedTiming().endTime === Infinity) animation.pause();
    },
    true,
  );
