/**
 * How long there must be no input until the page may change under the pointer, in ms. Before that, the streamer
 * may be about to click.
 */
export const MIN_INPUT_IDLE_MS = 1_000;

let lastInputTime = -Infinity;
// During a drag to another element, the browser only sends `dragover`.
for (const event of ['pointermove', 'pointerdown', 'wheel', 'dragover', 'keydown'])
  document.addEventListener(event, () => (lastInputTime = performance.now()), { passive: true });

/**
 * The time since the streamer last moved the pointer, clicked, scrolled or pressed a key, in ms. 0 while they hold a
 * mouse button.
 */
export const getInputIdleMs = (): number =>
  document.documentElement.matches(':active') ? 0 : performance.now() - lastInputTime;

/** Whether the pointer is on a link, a button or another control in the element. */
export const isControlHovered = (container: ParentNode): boolean =>
  container.querySelector(':is(a, button, input, label):hover') !== null;
