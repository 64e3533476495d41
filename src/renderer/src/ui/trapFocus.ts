const REACHABLE = 'a[href], button, input, select, textarea, [tabindex], [contenteditable="true"]';

const isReachable = (element: HTMLElement) =>
  element.tabIndex >= 0 && !element.matches(':disabled') && element.checkVisibility();

/** The browser stops at a scrolling block without controls, so that its text can be read by keyboard. */
const isScrolledByKeys = (element: HTMLElement) =>
  element.scrollHeight > element.clientHeight &&
  ['auto', 'scroll'].includes(getComputedStyle(element).overflowY) &&
  !element.querySelector(REACHABLE);

const isStop = (element: HTMLElement) =>
  element.matches(REACHABLE) ? isReachable(element) : isScrolledByKeys(element);

/** Of several dialogs the last one lies on top. */
export const isOnTop = (dialog: HTMLElement) =>
  [...document.querySelectorAll('[aria-modal="true"]')].at(-1) === dialog;

/** Leads a Tab press from outside into the dialog, and from its end back to its start. */
export function keepTabInside(dialog: HTMLElement, event: KeyboardEvent): void {
  if (!isOnTop(dialog)) return;
  const stops = [...dialog.querySelectorAll<HTMLElement>('*')].filter(isStop);
  const [first, last] = [stops[0], stops.at(-1)];
  const focused = document.activeElement;
  const isLeaving = !dialog.contains(focused) || focused === (event.shiftKey ? first : last);
  if (!isLeaving) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
