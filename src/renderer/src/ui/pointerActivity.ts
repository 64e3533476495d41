/**
 * How long the pointer must be idle until the page may change under it, in ms. Before that, the streamer may
 * be about to click.
 */
export const MIN_POINTER_IDLE_MS = 1_000;

let lastUseTime = -Infinity;
for (const event of ['pointermove', 'pointerdown', 'wheel', 'keydown'])
  document.addEventListener(event, () => (lastUseTime = performance.now()), { passive: true });

/** The time since the streamer last moved the pointer, clicked, scrolled or pressed a key, in ms. */
export const getInputIdleMs = (): number => performance.now() - lastUseTime;

/** Whether the pointer is on a link, a button or another control in the element. */
export const isControlHovered = (container: ParentNode): boolean =>
  container.querySelector(':is(a, button, input, label):hover') !== null;
