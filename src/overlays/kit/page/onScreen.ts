let isThere = true;
let watch: IntersectionObserver | undefined;

/**
 * Whether the page's frame lies in the window at all. Outside it the browser neither begins an animation nor gives a
 * frame: whatever waits for them would stay for ever, with its elements.
 */
export const isOnScreen = (): boolean => {
  if (!watch) {
    watch = new IntersectionObserver((changes) => (isThere = changes.at(-1)?.isIntersecting ?? true));
    watch.observe(document.documentElement);
  }
  return isThere;
};
