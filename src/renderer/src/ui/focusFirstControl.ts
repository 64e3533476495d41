const CONTROL = 'button:enabled, input:enabled, a[href]';

/** The keyboard goes on at the first control in there. */
export const focusFirst = (place: Element | null) =>
  place?.querySelector<HTMLElement>(CONTROL)?.focus({ preventScroll: true });

/** For a press that has taken its own control away: the keyboard goes on with what stands there now. */
export function keepFocusIn(place: Element | null): void {
  if (document.activeElement === document.body) focusFirst(place);
}
