/**
 * Writes a gift's name, or `otherwise` for a gift that came without one. Names are English on every page: in capitals a
 * Turkish one would make "FİNGER HEART" of it.
 */
export const writeGift = (element: HTMLElement, name: string, otherwise: string): void => {
  element.textContent = name || otherwise;
  if (name) element.lang = 'en';
  else element.removeAttribute('lang');
};
