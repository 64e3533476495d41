/** Longer than a hand takes to stop, and shorter than it takes to press what has just been read. */
const ON_ITS_WAY_MS = 300;

/**
 * The `ref` of what comes by itself, or with the pointer: a press that was on its way still reaches what was there before.
 * By a timer, as windows that aren't drawn end no animation.
 */
export function letPressThrough(element: HTMLElement | null): (() => void) | undefined {
  if (!element) return;
  const settle = () => {
    // A press that has begun on what lies below ends there, too.
    if (document.documentElement.matches(':active')) timer = setTimeout(settle, 50);
    else element.style.pointerEvents = '';
  };
  element.style.pointerEvents = 'none';
  let timer = setTimeout(settle, ON_ITS_WAY_MS);
  return () => {
    clearTimeout(timer);
    element.style.pointerEvents = '';
  };
}
