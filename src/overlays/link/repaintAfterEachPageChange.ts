/**
 * Requests an animation frame after each change of the page. This works around a bug of the browser: while a
 * CSS animation is running in one frame and another frame draws, the browser may not paint other changes of
 * the first one. Viewers then still see elements that were removed.
 *
 * Does nothing if the page around the frame has the same origin: the bug doesn't occur there.
 */
export const repaintAfterEachPageChange = (): void => {
  if (window.frameElement) return;
  let pendingRequest = 0;
  const requestFrame = (): void => {
    // Keep only one request. A hidden page may get no animation frame for hours, and requests would pile up.
    cancelAnimationFrame(pendingRequest);
    pendingRequest = requestAnimationFrame(() => {});
  };
  new MutationObserver(requestFrame).observe(document, {
    attributes: true,
    characterData: true,
    childList: true,
    subtree: true,
  });
};
