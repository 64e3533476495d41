import { useLayoutEffect, useState, type RefObject } from 'react';

/** Per open dialog: what had the focus before it opened, then the same for the dialog around that. */
const trails = new WeakMap<Element, readonly Element[]>();

const trailFrom = (focused: Element | null): readonly Element[] => {
  const around = focused?.closest('[aria-modal="true"]');
  return focused ? [focused, ...((around && trails.get(around)) ?? [])] : [];
};

/** Of a dialog that is just closing: one that opens in the same moment gives the focus back for it. */
let closing: readonly Element[] = [];

const takesFocus = (element: Element) => {
  if (element instanceof HTMLElement) element.focus();
  return element === document.activeElement;
};

/** A focus that is lost with the dialog goes back to what opened it, or as far back as something still stands. */
export function useFocusReturn(dialog: RefObject<HTMLElement | null>) {
  const [trail] = useState(() =>
    document.activeElement === document.body ? closing : trailFrom(document.activeElement),
  );
  useLayoutEffect(() => {
    if (dialog.current) trails.set(dialog.current, trail);
    // Only after the whole change is it known whether the focus is lost: another dialog may close or open with this one.
    return () => {
      closing = trail;
      queueMicrotask(() => {
        closing = [];
        if (document.activeElement === document.body) trail.some(takesFocus);
      });
    };
  }, [dialog, trail]);
}
