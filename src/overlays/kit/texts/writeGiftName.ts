/**
 * Shows a gift's name in an element, or `fallback` if TikTok sent no name. Gift names are always English, so
 * this also sets the element's language. On a Turkish page, CSS would otherwise turn "Finger Heart" into
 * "FİNGER HEART".
 */
export const writeGiftName = (element: HTMLElement, name: string, fallback: string): void => {
  element.textContent = name || fallback;
  if (name) element.lang = 'en';
  else element.removeAttribute('lang');
};
