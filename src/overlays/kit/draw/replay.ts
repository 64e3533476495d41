/**
 * Plays the CSS animation of a class from the start, even if the element already has the class. The class
 * stays.
 */
export const replay = (element: Element | null | undefined, className: string): void => {
  if (!element) return;
  element.classList.remove(className);
  // Force a reflow: otherwise the browser would not notice that the class was gone.
  element.getBoundingClientRect();
  element.classList.add(className);
};

/** The timers that remove the classes, by element and class. */
const shotTimers = new WeakMap<Element, Map<string, number>>();

/**
 * Like `replay`, but removes the class after `ms`. Otherwise the animation could start again later, for
 * instance when a hidden element becomes visible.
 */
export const shot = (element: Element | null | undefined, className: string, durationMs: number): void => {
  if (!element) return;
  replay(element, className);
  const timers = shotTimers.get(element) ?? new Map<string, number>();
  shotTimers.set(element, timers);
  clearTimeout(timers.get(className));
  timers.set(
    className,
    window.setTimeout(() => element.classList.remove(className), durationMs),
  );
};
