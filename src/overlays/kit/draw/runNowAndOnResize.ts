import { preview } from '../page/identity.ts';

/**
 * Calls back whenever the preview becomes visible again. While Studio shows another page than its canvas,
 * previews have no size, so text can't be measured. Browsers don't fire `resize` when the canvas is shown
 * again.
 */
const runWhenPreviewAppears = (callback: () => void): void => {
  const page = document.documentElement;
  let hasSize = page.offsetWidth > 0;
  new IntersectionObserver((changes) => {
    const hadSize = hasSize;
    hasSize = (changes.at(-1)?.boundingClientRect.width ?? 0) > 0;
    if (hasSize && !hadSize) callback();
  }).observe(page);
};

/**
 * Calls back now, on every resize, and when a web font has loaded. Use it for everything that depends on the
 * size of texts: before the web font has loaded, they are drawn in another font.
 */
export const runNowAndOnResize = (callback: () => void): void => {
  window.addEventListener('resize', callback);
  document.fonts?.addEventListener('loadingdone', callback);
  callback();
  if (preview) runWhenPreviewAppears(callback);
};
