/**
 * Long enough for a click that the streamer has already started, but shorter than they need to read the new
 * element and click on it.
 */
const IGNORE_MS = 300;

/**
 * Ignores clicks on an element for a moment. Use it as the `ref` of elements that appear by themselves or on
 * hover: a click that the streamer has already started then still hits what was there before.
 *
 * This uses a timer, because animations don't end while the window isn't painted.
 */
export function ignoreClicksBriefly(element: HTMLElement | null): (() => void) | undefined {
  if (!element) return;
  const acceptClicks = () => {
    // The mouse button is still pressed on what lies below. Wait until it is released there.
    if (document.documentElement.matches(':active')) timer = setTimeout(acceptClicks, 50);
    else element.style.pointerEvents = '';
  };
  element.style.pointerEvents = 'none';
  let timer = setTimeout(acceptClicks, IGNORE_MS);
  return () => {
    clearTimeout(timer);
    element.style.pointerEvents = '';
  };
}
