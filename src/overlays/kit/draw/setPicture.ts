/** Puts a gift's picture into a well, and hides the well without one: some gifts have none, and addresses die. */
export const setPicture = (well: HTMLElement, url: string | undefined): void => {
  const picture = new Image();
  picture.alt = '';
  well.replaceChildren(picture);
  well.hidden = !url;
  if (!url) return;
  picture.onerror = () => {
    // The well may show its next picture by now.
    if (picture.parentNode === well) well.hidden = true;
  };
  picture.src = url;
};
