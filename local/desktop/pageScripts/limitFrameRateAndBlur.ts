/**
 * Saves processor time for pages that are only seen in screenshots, on a computer without a graphics card.
 * Frames are at least `minFrameIntervalMs` apart. Dialogs don't blur what is behind them: that would take a
 * third of a second in each frame.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const limitFrameRateAndBlur = (minFrameIntervalMs: number): void => {
  const requestFrame = window.requestAnimationFrame.bind(window);
  const cancelFrame = window.cancelAnimationFrame.bind(window);
  const setTimer = window.setTimeout.bind(window);
  const now = performance.now.bind(performance);
  const cancelFrameById = new Map<number, () => void>();
  let lastId = 0;
  let lastFrameAt = -minFrameIntervalMs;
  window.requestAnimationFrame = (callback) => {
    const id = ++lastId;
    const draw = () => {
      const frame = requestFrame((time) => {
        cancelFrameById.delete(id);
        lastFrameAt = now();
        callback(time);
      });
      cancelFrameById.set(id, () => cancelFrame(frame));
    };
    const remainingMs = lastFrameAt + minFrameIntervalMs - now();
    if (remainingMs > 0) {
      const timer = setTimer(draw, remainingMs);
      cancelFrameById.set(id, () => clearTimeout(timer));
    } else draw();
    return id;
  };
  window.cancelAnimationFrame = (id) => {
    cancelFrameById.get(id)?.();
    cancelFrameById.delete(id);
  };
  const styles = new CSSStyleSheet();
  styles.replaceSync('* { backdrop-filter: none !important }');
  document.adoptedStyleSheets = [styles];
};
