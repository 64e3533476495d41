const CONTROL = 'button:enabled, input:enabled, a[href]';

/** Moves the keyboard focus to the first control in the element. */
export const focusFirstControl = (container: Element | null) =>
  container?.querySelector<HTMLElement>(CONTROL)?.focus({ preventScroll: true });

/**
 * Call this after a click that has removed the clicked button. If the focus was lost with it, moves the focus
 * to the first control in `container`.
 */
export function recoverLostFocus(container: Element | null): void {
  if (document.activeElement === document.body) focusFirstControl(container);
}
