/**
 * How long the pointer counts as moving after its last movement, in ms. Meanwhile, nothing should move under
 * it, because the streamer may be about to click.
 */
export const MIN_POINTER_IDLE_MS = 1_000;

let lastUseTime = -Infinity;
for (const event of ['pointermove', 'pointerdown', 'wheel'])
  document.addEventListener(event, () => (lastUseTime = performance.now()), { passive: true });

/** For how long the pointer hasn't moved, clicked or scrolled, in ms. */
export const getPointerIdleMs = (): number => performance.now() - lastUseTime;

/** Whether the pointer is on a link, a button or another control in the element. */
export const isControlHovered = (container: ParentNode): boolean =>
  container.querySelector(':is(a, button, input, label):hover') !== null;

/** Whether the streamer may be about to click: the pointer has just moved, or is on a control. */
export const isClickLikely = (): boolean => getPointerIdleMs() < MIN_POINTER_IDLE_MS || isControlHovered(document);
