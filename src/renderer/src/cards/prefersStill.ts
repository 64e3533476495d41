/** Nothing may move by itself on this computer. */
export const prefersStill = () => {
  try {
    return matchMedia('(prefers-reduced-motion: reduce)').matches;
  } catch {
    return false;
  }
};
