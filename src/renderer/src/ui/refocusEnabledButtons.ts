/**
 * Returns the keyboard focus to a button that was disabled for some time, such as while the connection was lost.
 * The browser takes the focus away from disabled buttons.
 */
export function refocusEnabledButtons(): () => void {
  let lastFocusedButton: HTMLButtonElement | null = null;
  const observer = new MutationObserver(() => {
    if (lastFocusedButton?.disabled === false && document.activeElement === document.body)
      lastFocusedButton.focus({ preventScroll: true });
  });
  const observeButton = ({ target }: Event) => {
    observer.disconnect();
    lastFocusedButton = target instanceof Element ? target.closest('button') : null;
    if (lastFocusedButton) observer.observe(lastFocusedButton, { attributeFilter: ['disabled'] });
  };
  const abortController = new AbortController();
  // A click elsewhere also takes the focus away, and then the button doesn't get it back.
  for (const type of ['focusin', 'pointerdown'])
    document.addEventListener(type, observeButton, { capture: true, signal: abortController.signal });
  return () => {
    observer.disconnect();
    abortController.abort();
  };
}
