/** A button with what it says and under which title, or whatever else is pressed. */
function pressedBy({ target }: MouseEvent) {
  const element = target instanceof Element ? target : document.body;
  const button = element.closest('button');
  const title = element.closest('[role="dialog"]')?.getAttribute('aria-label');
  const words = button?.getAttribute('aria-label') ?? button?.textContent;
  return { element, button, says: `${title}: ${words}` };
}

/**
 * Quick presses reach only what the first of them was on, and a button only while it says the same, under the same title:
 * the third one on "Connect" must not disconnect. What has come in its place isn't pressed, and no word there is marked.
 * Whoever waits for half a second means it.
 */
export function guardSecondPress(): () => void {
  let first: ReturnType<typeof pressedBy> | undefined;
  let isStray = false;
  const press = (event: MouseEvent) => {
    if (event.type === 'mousedown') {
      const now = pressedBy(event);
      if (event.detail < 2) first = now;
      const isThere = (first?.button ?? first?.element)?.isConnected;
      const isSame = isThere && now.button === first?.button && now.says === first?.says;
      isStray = !isSame && !now.element.matches('input, textarea');
    }
    if (!isStray || event.detail < 2) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const guard = new AbortController();
  for (const type of ['mousedown', 'click'] as const)
    document.addEventListener(type, press, { capture: true, signal: guard.signal });
  return () => guard.abort();
}
