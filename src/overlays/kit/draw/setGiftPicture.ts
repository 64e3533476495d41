/**
 * Shows a gift's picture in a `wk-well`. Hides the well if there is no picture, or if it can't be loaded,
 * because some of TikTok's URLs no longer work.
 */
export const setGiftPicture = (container: HTMLElement, url: string | undefined): void => {
  const picture = new Image();
  picture.alt = '';
  container.replaceChildren(picture);
  container.hidden = !url;
  if (!url) return;
  picture.onerror = () => {
    // Only hide the container if it still shows this picture: another one may have replaced it meanwhile.
    if (picture.parentNode === container) container.hidden = true;
  };
  picture.src = url;
};
