import { useLayoutEffect, useState, type RefObject } from 'react';

/** Per open dialog: what had the focus before it opened, then the same for the dialog around that. */
const trails = new WeakMap<Element, readonly Element[]>();

const trailFrom = (focused: Element | null): readonly Element[] => {
  if (!focused) return [];
  // A chat message has its buttons only while it has the focus.
  const message = focused.closest('article');
  const around = focused.closest('[aria-modal="true"]');
  return [focused, ...(message ? [message] : []), ...((around && trails.get(around)) ?? [])];
};

/** Of a dialog that is just closing: one that opens in the same moment gives the focus back for it. */
let closing: readonly Element[] = [];

const takesFocus = (element: Element) => {
  if (element instanceof HTMLElement) element.focus();
  return element === document.activeElement;
};

/** Buttons that show only while their row is in use are hidden by then: the row's first one shows them again. */
const takesRow = (element: Element) => {
  const first = element.closest('li')?.querySelector('button');
  return first !== null && first !== undefined && takesFocus(first);
};

/**
 * A focus that is lost with the dialog goes back to what opened it, or as far back as something still stands. If nothing
 * does, the keyboard goes on at the beginning of the page, and not of the window.
 */
export function useFocusReturn(dialog: RefObject<HTMLElement | null>) {
  const [trail] = useState(() =>
    document.activeElement === document.body ? closing : trailFrom(document.activeElement),
  );
  useLayoutEffect(() => {
    if (dialog.current) trails.set(dialog.current, trail);
    // Only after the whole change is it known whether the focus is lost: another dialog may close or open with this one.
    return () => {
      closing = trail;
      const giveBack = () => {
        if (document.activeElement !== document.body) return;
        if (trail.some(takesFocus) || trail.some(takesRow)) return;
        document.querySelector<HTMLElement>('main, [role="main"]')?.focus({ preventScroll: true });
      };
      queueMicrotask(() => {
        closing = [];
        giveBack();
      });
      // What was deleted goes with the next picture, and its button with it.
      requestAnimationFrame(giveBack);
    };
  }, [dialog, trail]);
}
