import { ignoreClicksBriefly } from './ignoreClicksBriefly.ts';

/**
 * How long the pointer counts as moving after its last movement, in ms. Meanwhile, nothing should move under
 * it, because the streamer may be about to click.
 */
export const POINTER_REST_MS = 1_000;

let lastMoveTime = -Infinity;
document.addEventListener('pointermove', () => (lastMoveTime = performance.now()), { passive: true });

/** Whether the pointer is on a link, a button or another control in the element. */
export const isControlHovered = (container: ParentNode): boolean =>
  container.querySelector(':is(a, button, input, label):hover') !== null;

/**
 * Calls `dismiss`, which removes a banner above the page and so moves the page up. Does nothing if the
 * pointer has just moved. Afterwards, clicks are ignored for a moment.
 */
export function dismissIfPointerRests(dismiss: () => void) {
  if (performance.now() - lastMoveTime < POINTER_REST_MS) return;
  ignoreClicksBriefly(document.body);
  dismiss();
}
