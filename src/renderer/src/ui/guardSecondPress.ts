/** A button with what it says, or whatever else is pressed. */
function pressedBy({ target }: MouseEvent) {
  const element = target instanceof Element ? target : document.body;
  const button = element.closest('button');
  return { element, button, words: button?.getAttribute('aria-label') ?? button?.textContent };
}

/**
 * The second press of a double click reaches only what the first has pressed, and a button only while it says the same.
 * What has come in its place isn't pressed, and no word there is marked.
 */
export function guardSecondPress(): () => void {
  let first: ReturnType<typeof pressedBy> | undefined;
  const press = (event: MouseEvent) => {
    const now = pressedBy(event);
    if (event.detail < 2) {
      if (event.type === 'mousedown') first = now;
      return;
    }
    const isThere = (first?.button ?? first?.element)?.isConnected;
    if (isThere && now.button === first?.button && now.words === first?.words) return;
    if (now.element.matches('input, textarea')) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const guard = new AbortController();
  for (const type of ['mousedown', 'click'] as const)
    document.addEventListener(type, press, { capture: true, signal: guard.signal });
  return () => guard.abort();
}
