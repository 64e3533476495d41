/**
 * Keeps the hover state of a tapped element until the next touch or mouse movement.
 *
 * Some controls only show while the pointer is on their row, such as the row's buttons. On a touch screen,
 * the browser sends `pointerout` as soon as the finger is lifted, which would hide them again. So this
 * function holds that event back.
 */
export function keepHoverAfterTap(): () => void {
  let tappedPath: EventTarget[] = [];
  const handlePointerEvent = (event: PointerEvent) => {
    const isTouch = event.pointerType === 'touch';
    if (event.type === 'pointerup') {
      if (isTouch) tappedPath = event.composedPath();
    } else if (event.type === 'pointerout') {
      if (isTouch && tappedPath.length > 0) event.stopPropagation();
    } else {
      // The tap may have removed the tapped element. Use the closest ancestor that is still in the page.
      const tappedElement = tappedPath.find((element) => element instanceof Element && element.isConnected);
      tappedPath = [];
      tappedElement?.dispatchEvent(
        new PointerEvent('pointerout', { bubbles: true, relatedTarget: event.target }),
      );
    }
  };
  const abortController = new AbortController();
  for (const type of ['pointerup', 'pointerout', 'pointerdown', 'pointermove'] as const)
    document.addEventListener(type, handlePointerEvent, { capture: true, signal: abortController.signal });
  return () => abortController.abort();
}
