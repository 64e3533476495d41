import type { FocusEvent } from 'react';

/** For a popover and for the button that opens it: it closes once the focus has gone on to something else. */
export const closesWhenLeft = (id: string) => ({
  onBlur({ relatedTarget: next }: FocusEvent): void {
    if (next && !next.closest(`[id="${id}"], [popovertarget="${id}"]`)) {
      document.getElementById(id)?.hidePopover();
    }
  },
});
