let isVisible = true;
let observer: IntersectionObserver | undefined;

/**
 * Returns false if the page's frame lies outside the browser's window. Browsers don't run animations there,
 * so an effect would never end, and never remove its elements. Check this before you start one.
 */
export const isOnScreen = (): boolean => {
  if (!observer) {
    observer = new IntersectionObserver((changes) => (isVisible = changes.at(-1)?.isIntersecting ?? true));
    observer.observe(document.documentElement);
  }
  return isVisible;
};
