const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex], [contenteditable="true"]';

const isTabbable = (element: HTMLElement) =>
  element.tabIndex >= 0 && !element.matches(':disabled') && element.checkVisibility();

/**
 * The Tab key also stops at scrolling elements that contain no controls, so that their text can be scrolled
 * by keyboard.
 */
const isScrollableText = (element: HTMLElement) =>
  element.scrollHeight > element.clientHeight &&
  ['auto', 'scroll'].includes(getComputedStyle(element).overflowY) &&
  !element.querySelector(FOCUSABLE);

const isTabStop = (element: HTMLElement) =>
  element.matches(FOCUSABLE) ? isTabbable(element) : isScrollableText(element);

/** Whether the dialog lies above all others. That is the one that was opened last. */
export const isTopDialog = (dialog: HTMLElement) =>
  [...document.querySelectorAll('[aria-modal="true"]')].at(-1) === dialog;

/**
 * Keeps the keyboard focus in a dialog. Call this when Tab is pressed. After the last control, the focus
 * returns to the first one.
 */
export function trapFocus(dialog: HTMLElement, event: KeyboardEvent): void {
  if (!isTopDialog(dialog)) return;
  const tabStops = [...dialog.querySelectorAll<HTMLElement>('*')].filter(isTabStop);
  const [first, last] = [tabStops[0], tabStops.at(-1)];
  const focusedElement = document.activeElement;
  const isLeaving = !dialog.contains(focusedElement) || focusedElement === (event.shiftKey ? first : last);
  if (!isLeaving) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
