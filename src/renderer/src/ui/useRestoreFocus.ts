import { useLayoutEffect, useState, type RefObject } from 'react';

/**
 * The elements to which the focus may return, by open dialog. The first one had the focus when the dialog was
 * opened. If the dialog was opened from another dialog, the elements of that one follow.
 */
const elementsToRefocusByDialog = new WeakMap<Element, readonly Element[]>();

const getElementsToRefocus = (focusedElement: Element | null): readonly Element[] => {
  if (!focusedElement) return [];
  // A chat message shows its buttons only while it has the focus. When the dialog closes, the button is gone,
  // but the message can be focused.
  const message = focusedElement.closest('article');
  const outerDialog = focusedElement.closest('[aria-modal="true"]');
  return [
    focusedElement,
    ...(message ? [message] : []),
    ...((outerDialog && elementsToRefocusByDialog.get(outerDialog)) ?? []),
  ];
};

/**
 * While a dialog closes: the elements to which the focus may return. If another dialog opens at the same
 * moment, it takes over these elements, and returns the focus when it closes.
 */
let elementsToRefocusAfterClosingDialog: readonly Element[] = [];

const tryFocus = (element: Element) => {
  if (element instanceof HTMLElement) element.focus();
  return element === document.activeElement;
};

/**
 * Some buttons are only visible while their row is hovered or focused, so they can't be focused directly. The
 * first button of the row is always visible. Focusing it shows the others.
 */
const tryFocusRowButton = (element: Element) => {
  const firstButton = element.closest('li')?.querySelector('button');
  return firstButton !== null && firstButton !== undefined && tryFocus(firstButton);
};

/**
 * Returns the focus when a dialog closes, unless another element has received it. The focus goes to the
 * element that had it before the dialog. If that element is gone, the focus goes to the next of the dialog's
 * `elementsToRefocus`, or to the page's main area.
 */
export function useRestoreFocus(dialog: RefObject<HTMLElement | null>) {
  const [elementsToRefocus] = useState(() =>
    document.activeElement === document.body
      ? elementsToRefocusAfterClosingDialog
      : getElementsToRefocus(document.activeElement),
  );
  useLayoutEffect(() => {
    if (dialog.current) elementsToRefocusByDialog.set(dialog.current, elementsToRefocus);
    return () => {
      elementsToRefocusAfterClosingDialog = elementsToRefocus;
      const restoreFocus = () => {
        if (document.activeElement !== document.body) return;
        if (elementsToRefocus.some(tryFocus) || elementsToRefocus.some(tryFocusRowButton)) return;
        document.querySelector<HTMLElement>('main, [role="main"]')?.focus({ preventScroll: true });
      };
      // Wait until React has finished the update. Another dialog may close or open at the same time.
      queueMicrotask(() => {
        elementsToRefocusAfterClosingDialog = [];
        restoreFocus();
      });
      // Check again in the next frame: if the streamer has deleted a row, it may still exist now, and its
      // button may have got the focus.
      requestAnimationFrame(restoreFocus);
    };
  }, [dialog, elementsToRefocus]);
}
