/**
 * Plays the CSS animation of a class from the start, even if the element already has the class. The class
 * stays.
 */
export const replay = (element: Element | null | undefined, animationClass: string): void => {
  if (!element) return;
  element.classList.remove(animationClass);
  // Force a reflow: otherwise the browser would not notice that the class was gone.
  element.getBoundingClientRect();
  element.classList.add(animationClass);
};

/** The timers that remove the classes, by element and class. */
const classRemovalTimers = new WeakMap<Element, Map<string, number>>();

/**
 * Plays the CSS animation of a class once: like `replay`, but removes the class after `removeAfterMs`.
 * Otherwise the animation could start again later, for instance when a hidden element becomes visible.
 */
export const shot = (
  element: Element | null | undefined,
  animationClass: string,
  removeAfterMs: number,
): void => {
  if (!element) return;
  replay(element, animationClass);
  const timers = classRemovalTimers.get(element) ?? new Map<string, number>();
  classRemovalTimers.set(element, timers);
  clearTimeout(timers.get(animationClass));
  timers.set(
    animationClass,
    window.setTimeout(() => element.classList.remove(animationClass), removeAfterMs),
  );
};
