/**
 * Lays the page out now, on every resize, and again when a face has arrived: texts measured before were measured in
 * the fallback.
 */
export const onLayout = (lay: () => void): void => {
  window.addEventListener('resize', lay);
  document.fonts?.addEventListener('loadingdone', lay);
  lay();
};
