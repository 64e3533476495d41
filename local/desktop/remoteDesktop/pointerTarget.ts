import type { Rectangle } from '../window/options.ts';

/** For example "#ff0000". */
type ColorFieldValue = string;
type DraggableElementBounds = Rectangle;

/**
 * What the system would draw at the pointer: its shape, a tooltip or a dragged element. Pictures of the page
 * don't contain them, so the remote desktop page draws them itself.
 */
export interface PointerTarget {
  cursor: string;
  tooltip: string;
  /** "" if there is no color field at the pointer. */
  color: ColorFieldValue;
  /**
   * The bounds of the draggable element at the pointer. During a drag, a picture of this element follows the
   * pointer.
   */
  lifted: DraggableElementBounds | undefined;
}

// Both functions run in the app's pages. They are sent there as source code, so they can't use anything from
// this file.

/** Also keeps the browser from opening its color picker when the user clicks a color field. */
export const describeElementUnderPointer = (x: number, y: number): PointerTarget => {
  const element = document.elementFromPoint(x, y);
  const draggableBounds = element?.closest('[draggable=true]')?.getBoundingClientRect();
  const colorField =
    element instanceof HTMLInputElement && element.type === 'color' && !element.disabled ? element : null;
  // Don't open the browser's color picker: it would appear in the pictures, but clicks can't reach it. The
  // remote desktop page opens its own.
  if (colorField) colorField.onclick = (event) => event.preventDefault();
  const cursor = element ? getComputedStyle(element).cursor : 'default';
  return {
    cursor: cursor === 'auto' ? 'default' : cursor,
    tooltip: element?.closest('[title]')?.getAttribute('title') ?? '',
    color: colorField?.value ?? '',
    lifted: draggableBounds && {
      x: draggableBounds.x,
      y: draggableBounds.y,
      width: draggableBounds.width,
      height: draggableBounds.height,
    },
  };
};

/** Sets the value of the color field that was clicked last. It still has the focus. */
export const setFocusedColorField = (color: string, isFinalColor: boolean): void => {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || field.type !== 'color') return;
  // React replaces the field's `value` setter to notice changes by code. Use the original, so that React
  // handles the event below as a change by the user.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, color);
  field.dispatchEvent(new Event('input', { bubbles: true }));
  if (isFinalColor) field.dispatchEvent(new Event('change', { bubbles: true }));
};
