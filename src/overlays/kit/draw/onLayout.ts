import { preview } from '../page/identity.ts';

/** Behind another of Studio's pages no text has a length, and no resize tells that the canvas is back. */
const onceBack = (lay: () => void): void => {
  const page = document.documentElement;
  let hasSize = page.offsetWidth > 0;
  new IntersectionObserver((changes) => {
    const hadSize = hasSize;
    hasSize = (changes.at(-1)?.boundingClientRect.width ?? 0) > 0;
    if (hasSize && !hadSize) lay();
  }).observe(page);
};

/**
 * Lays the page out now, on every resize, and again when a face has arrived: texts measured before were measured in
 * the fallback.
 */
export const onLayout = (lay: () => void): void => {
  window.addEventListener('resize', lay);
  document.fonts?.addEventListener('loadingdone', lay);
  lay();
  if (preview) onceBack(lay);
};
