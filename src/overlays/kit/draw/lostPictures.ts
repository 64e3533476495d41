import { comesOverLine, loadImage } from './loadImage.ts';

/** The address that each has been given once more. */
const broughtBack = new WeakMap<HTMLImageElement, string>();

/** Lost with the line, a widget's own picture would be missing all evening. */
const bringBack = async (picture: HTMLImageElement): Promise<void> => {
  const { src } = picture;
  if (!comesOverLine(src) || broughtBack.get(picture) === src) return;
  broughtBack.set(picture, src);
  if ((await loadImage(src)) && picture.src === src) picture.src = src;
};

/**
 * Leaves the place of a picture that can't be had empty: the browser would draw a frame with a torn sheet there, in front
 * of everybody. It is back as soon as it shows a picture again.
 */
export const startPictures = (): void => {
  const show = (picture: EventTarget | null, isThere: boolean): void => {
    if (!(picture instanceof HTMLImageElement)) return;
    picture.style.visibility = isThere ? '' : 'hidden';
    if (!isThere) void bringBack(picture);
  };
  for (const picture of document.images) {
    if (picture.src && picture.complete && picture.naturalWidth === 0) show(picture, false);
  }
  // Neither event bubbles.
  document.addEventListener('error', ({ target }) => show(target, false), true);
  document.addEventListener('load', ({ target }) => show(target, true), true);
};
