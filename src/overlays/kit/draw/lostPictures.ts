/**
 * Leaves the place of a picture that can't be had empty: the browser would draw a frame with a torn sheet there, in front
 * of everybody. It is back as soon as it shows a picture again.
 */
export const startPictures = (): void => {
  const show = (picture: EventTarget | null, isThere: boolean): void => {
    if (picture instanceof HTMLImageElement) picture.style.visibility = isThere ? '' : 'hidden';
  };
  for (const picture of document.images) {
    if (picture.src && picture.complete && picture.naturalWidth === 0) show(picture, false);
  }
  // Neither event bubbles.
  document.addEventListener('error', ({ target }) => show(target, false), true);
  document.addEventListener('load', ({ target }) => show(target, true), true);
};
