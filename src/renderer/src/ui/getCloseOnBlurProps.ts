import type { FocusEvent } from 'react';

/**
 * Returns props that close a popover when the focus moves to another element. Add them to the popover and to
 * the button that opens it.
 */
export const getCloseOnBlurProps = (popoverId: string) => ({
  onBlur({ relatedTarget: newlyFocusedElement }: FocusEvent): void {
    if (
      newlyFocusedElement &&
      !newlyFocusedElement.closest(`[id="${popoverId}"], [popovertarget="${popoverId}"]`)
    ) {
      document.getElementById(popoverId)?.hidePopover();
    }
  },
});
