/**
 * Puts a gift's picture into a `wk-well`, and hides the well if there is none: some gifts have no picture,
 * and some URLs no longer work.
 */
export const setGiftPicture = (well: HTMLElement, url: string | undefined): void => {
  const picture = new Image();
  picture.alt = '';
  well.replaceChildren(picture);
  well.hidden = !url;
  if (!url) return;
  picture.onerror = () => {
    // By now the well may show another picture.
    if (picture.parentNode === well) well.hidden = true;
  };
  picture.src = url;
};
